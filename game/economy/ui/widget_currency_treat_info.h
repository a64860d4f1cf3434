// An amount of treats, drawn as a small, medium or large heap.
#pragma once

#include "game/economy/ui/widget_currency_delta.h"

namespace game {

class ProductCurrencyTreat;

class WidgetCurrencyTreatInfo : public WidgetCurrencyDelta {
	COMPONENT(WidgetCurrencyTreatInfo, WidgetCurrencyDelta)
	FIELDS(m_widgets_image, m_display_small, m_display_medium, m_display_large)

	static constexpr double THRESHOLD_MEDIUM = 5;
	static constexpr double THRESHOLD_LARGE = 10;

	using WidgetCurrencyDelta::populate;
	void populate(const std::optional<CurrencyDelta>& delta, bool has_vip = false) override;
	void populate(const ProductCurrencyTreat* product, bool has_vip = false); // shows what it grants

private:
	List<WidgetImage> m_widgets_image;
	engine::Ref<engine::SceneObject> m_display_small;
	engine::Ref<engine::SceneObject> m_display_medium;
	engine::Ref<engine::SceneObject> m_display_large;
};

} // namespace game
