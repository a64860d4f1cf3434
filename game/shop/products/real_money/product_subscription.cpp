#include "game/shop/products/real_money/product_subscription.h"

#include "game/shop/currency_premium_subscription.h"

namespace game {

bool ProductSubscription::IsAvailable() const
{
	return (!IsSubscription() || CurrencyPremiumSubscription::IsAvailable()) && ProductIAP::IsAvailable();
}

CurrencyType ProductSubscription::CurrencyType() const
{
	return IsSubscription() ? game::CurrencyType::Premium : game::CurrencyType::Invalid;
}

void ProductSubscription::on_purchase_successful()
{
	if (IsSubscription()) CurrencyPremiumSubscription::start();
	ProductIAP::on_purchase_successful();
}

void ProductSubscription::send_product_purchased_event(const CurrencyDelta& /*price*/,
                                                       ValidationBehavior* source, const Arguments& arguments)
{
	on_product_subscription_purchased_event(*this, get_purchase_type(arguments), source);
}

} // namespace game
