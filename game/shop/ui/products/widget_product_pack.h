// Shows a pack with its rewards, and sells it.
#pragma once

#include "game/shop/ui/products/widget_product_iap.h"

namespace engine {
class UILayoutContainer;
}

namespace game {

class ProductPack;
class WidgetProductInfo;
class WidgetProductPackReward;

// The primary slot shows the pack's first animal, or its gems if it has none. The secondary slots show the
// rewards in order, with the gems in the place of that animal.
class WidgetProductPack : public WidgetProductIAP {
	COMPONENT(WidgetProductPack, WidgetProductIAP)
	FIELDS(m_widgets_product_pack_reward_secondary, m_grid, m_label_price_bubble, m_label_relative_value,
	       m_speech_bubble, m_widget_background, m_widget_product_info, m_widget_product_pack_reward_primary,
	       m_display_timer)

	void populate(ProductBase* product) override; // anything but a pack dismisses the widget
	bool is_product_valid(const ProductBase* product) const override;

protected:
	void set_price_text() override;

private:
	void populate_rewards(ProductPack& pack);

	List<WidgetProductPackReward> m_widgets_product_pack_reward_secondary;
	engine::Ref<engine::UILayoutContainer> m_grid;
	Label m_label_price_bubble;
	Label m_label_relative_value;
	engine::Ref<engine::SceneObject> m_speech_bubble; // holds the appraisal
	engine::Ref<WidgetImage> m_widget_background;
	engine::Ref<WidgetProductInfo> m_widget_product_info;
	engine::Ref<WidgetProductPackReward> m_widget_product_pack_reward_primary;
	engine::Ref<engine::SceneObject> m_display_timer; // the frame of the countdown, hidden without one
};

} // namespace game
