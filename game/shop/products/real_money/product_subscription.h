// Thirty days of gems, sold for real money.
#pragma once

#include "game/shop/products/real_money/product_iap.h"

namespace game {

// Each validated purchase starts or extends one period of CurrencyPremiumSubscription. A product of any other
// type than Subscription has no offer and grants nothing.
class ProductSubscription : public ProductIAP {
	COMPONENT(ProductSubscription, ProductIAP)

	static inline engine::Event<ProductSubscription&, PurchaseType, ValidationBehavior* /*source*/>
	    on_product_subscription_purchased_event;

	bool IsAvailable() const override;
	std::string OfferKey() const override { return IsSubscription() ? "Premium" : ""; }
	std::string OfferName() const override { return IsSubscription() ? OfferKey() + "SubscriptionA" : ""; }
	game::CurrencyType CurrencyType() const override;

protected:
	void on_purchase_successful() override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	bool IsSubscription() const { return m_product_type == game::ProductTypeIAP::Subscription; }
};

} // namespace game
