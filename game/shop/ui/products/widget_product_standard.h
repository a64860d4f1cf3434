// Base of the widgets that sell a product for game currency.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/shop/ui/products/widget_product_base.h"

namespace game {

class ProductStandard;

// An unaffordable product keeps a usable button: the click opens the not-enough popup of its currency.
//
// Several widgets may share one product. A kind that prices it for its own candy, egg or animal does so in
// refresh_price(), which runs whenever the price is read and again just before the purchase.
class WidgetProductStandard : public WidgetProductBase {
	COMPONENT(WidgetProductStandard, WidgetProductBase)
	ACTIONS(on_coming_soon_click)

	void refresh() override;
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override;
	CurrencyDelta get_price(bool* is_affected_by_perk = nullptr); // invalid without a standard product

	void on_purchase_click() override;
	void on_purchase_unavailable_click() override;
	void on_coming_soon_click();
	void purchase(const Arguments& arguments) override;

protected:
	virtual void confirm_purchase();
	virtual void refresh_price() {}
	WidgetButton* get_button_variant() override;
	void on_prep_purchase() override;
	void set_price_text() override;
	void show_popup_not_enough_currency(ProductStandard& product, const CurrencyDelta& price);

private:
	void show_popup_confirmation(ProductStandard& product, const CurrencyDelta& price);
	engine::Callback get_purchase_callback();
};

} // namespace game
