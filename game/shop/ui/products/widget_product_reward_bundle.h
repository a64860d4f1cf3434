// Sells a crate of rewards.
#pragma once

#include "game/enums/purchase_type.h"
#include "game/shop/ui/products/widget_product_standard.h"

namespace game {

class ProductRewardBundle;
class WidgetProductRewardFreeTimer;

// After a purchase it queues the crate's rewards for the rewards screen.
class WidgetProductRewardBundle : public WidgetProductStandard {
	COMPONENT(WidgetProductRewardBundle, WidgetProductStandard)
	FIELDS(m_widget_product_reward_free_timer, m_tween_affordable)

	static game::UISource get_ui_source(const ProductBase* product); // by a crate's tier; else Invalid

	void populate(ProductBase* product) override;
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return get_ui_source(Product()); }
	void on_purchase_unavailable_click() override;
	engine::Tween* TweenAffordable() const;

protected:
	double get_currency_festival() const override;
	std::string get_probability_info(bool hide_zero_weights) const override;
	void add_listeners() override;

private:
	void on_product_reward_bundle_purchased_listener(ProductRewardBundle& product, const CurrencyDelta& price,
	                                                 PurchaseType type, ValidationBehavior* source);

	engine::Ref<WidgetProductRewardFreeTimer> m_widget_product_reward_free_timer;
	engine::Ref<engine::Tween> m_tween_affordable;
};

} // namespace game
