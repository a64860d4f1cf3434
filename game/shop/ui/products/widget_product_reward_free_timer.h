// Shows how many free crates are ready, and when the next one will be.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class ProductBase;

class WidgetProductRewardFreeTimer : public WidgetBase {
	COMPONENT(WidgetProductRewardFreeTimer, WidgetBase)
	FIELDS(m_display_all_available, m_display_some_available, m_display_unavailable, m_label_num_available,
	       m_labels_timer)

	void populate(const ProductBase* product); // anything but a free crate dismisses the widget
	void refresh() override;

protected:
	double get_timer_seconds(Label label) override;
	void on_timer_complete(Label) override { refresh(); }

private:
	engine::Ref<engine::SceneObject> m_display_all_available;
	engine::Ref<engine::SceneObject> m_display_some_available;
	engine::Ref<engine::SceneObject> m_display_unavailable;
	Label m_label_num_available;
	Labels m_labels_timer;
	int32_t m_num_available = 0;
	int32_t m_num_total = 0;
};

} // namespace game
