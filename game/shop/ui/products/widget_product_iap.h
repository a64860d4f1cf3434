// Base of the widgets that sell a product for real money.
#pragma once

#include "game/shop/ui/products/widget_product_base.h"

namespace game {

class WidgetProductCoupon;
enum class CouponType : int32_t;

// None of the six button variants is shown; it sells through other buttons that call on_purchase_click.
class WidgetProductIAP : public WidgetProductBase {
	COMPONENT(WidgetProductIAP, WidgetProductBase)
	FIELDS(m_widget_coupon, m_display_vip, m_label_amount_vip, m_label_appraisal, m_is_currency_named)

	// Raised after the widget has handed a purchase to the store.
	static inline engine::Event<WidgetProductIAP*> on_widget_product_iap_purchase_event;

	void refresh() override;
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override;
	void on_purchase_click() override;
	void on_purchase_unavailable_click() override;

protected:
	void set_price_text() override;
	void add_listeners() override;

	Label m_label_appraisal;

private:
	CouponType refresh_coupon(); // returns the type of the coupon that the badge now shows

	engine::Ref<WidgetProductCoupon> m_widget_coupon;
	engine::Ref<engine::SceneObject> m_display_vip;
	Label m_label_amount_vip;
	bool m_is_currency_named = true; // false in narrow slots: "630" instead of "630 gems"
};

// Sells gems, alone or in a pack.
class WidgetProductCurrencyPremium : public WidgetProductIAP {
	COMPONENT(WidgetProductCurrencyPremium, WidgetProductIAP)
	bool is_product_valid(const ProductBase* product) const override;
};

} // namespace game
