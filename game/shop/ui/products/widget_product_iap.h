// Base of the widgets that sell a product for real money.
#pragma once

#include "game/shop/ui/products/widget_product_base.h"

namespace game {

// None of the six button variants is shown; it sells through other buttons that call on_purchase_click.
// Placeholder: m_widget_coupon, whose class does not exist yet.
class WidgetProductIAP : public WidgetProductBase {
	COMPONENT(WidgetProductIAP, WidgetProductBase)
	FIELDS(m_display_vip, m_label_amount_vip, m_label_appraisal)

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

private:
	engine::Ref<engine::SceneObject> m_display_vip;
	Label m_label_amount_vip;
	Label m_label_appraisal;
};

// Sells gems, alone or in a pack.
class WidgetProductCurrencyPremium : public WidgetProductIAP {
	COMPONENT(WidgetProductCurrencyPremium, WidgetProductIAP)
	bool is_product_valid(const ProductBase* product) const override;
};

} // namespace game
