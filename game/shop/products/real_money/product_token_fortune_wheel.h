// Tokens for the fortune wheel, sold for real money.
#pragma once

#include "game/shop/products/real_money/product_iap.h"

namespace game {

class ProductTokenFortuneWheel : public ProductIAP {
	COMPONENT(ProductTokenFortuneWheel, ProductIAP)

	static constexpr const char* OFFER_KEY = "TokenFortuneWheel";
	static inline engine::Event<ProductTokenFortuneWheel&, const CurrencyDelta& /*price*/, PurchaseType,
	                            ValidationBehavior* /*source*/>
	    on_product_token_fortune_wheel_purchased_event;

	std::string OfferKey() const override { return OFFER_KEY; }
	std::string OfferName() const override { return std::string(engine::name_of(m_product_type)); }
	std::string Description() const override;

	// ---- Values that widgets may keep with the product; no rule reads them.
	bool IsFestival() const { return m_is_festival; }
	void set_IsFestival(bool is_festival) { m_is_festival = is_festival; }
	double PreviousDelta() const { return m_previous_delta; }
	void set_PreviousDelta(double delta) { m_previous_delta = delta; }

protected:
	void on_purchase_successful() override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	bool m_is_festival = false;
	double m_previous_delta = 0;
};

} // namespace game
