/*
 * Names a treat after its currency and amount, and raises the treat's own purchased event once a
 * sale is complete.
 */
#include "game/shop/products/currencies/product_currency_treat.h"

#include "game/economy/wallet/currency_texts.h"

namespace game {

void ProductCurrencyTreat::localize_strings()
{
	ProductCurrency::localize_strings();
	// Set after the base call, so this name replaces one that the base may have set.
	set_DisplayName(StringHelper::build_plurality(CurrencyType(), CurrencyAmount()));
}

void ProductCurrencyTreat::send_product_purchased_event(const game::CurrencyDelta& price,
                                                        ValidationBehavior* source,
                                                        const Arguments& arguments)
{
	on_product_currency_treat_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
