// Base of the products that are paid with real money.
#pragma once

#include "engine/core/event.h"
#include "game/enums/coupon_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/price_tier.h"
#include "game/enums/product_type_iap.h"
#include "game/shop/products/product_base.h"

namespace hadrix {
class ABVariableBase;
struct IAPOffer;
struct IAPReceipt;
struct IAPTransactionInfo;
} // namespace hadrix

namespace game {

// purchase() only hands the product's offer to the store. The goods are granted by on_purchase_successful(),
// when the store reports a validated receipt for that offer. A CouponType among the arguments of purchase()
// is noted with the purchase, up to its receipt, and holds even if the coupon has ended by then.
class ProductIAP : public ProductBase {
	COMPONENT(ProductIAP, ProductBase)
	FIELDS(m_product_type, m_currency_delta)

	bool purchase(const Arguments& arguments) override; // true means that the store was asked
	bool IsAvailable() const override { return m_offer && ProductBase::IsAvailable(); }
	bool IsAffordable() const override { return true; }
	bool IsFree() const override { return false; }
	bool IsDiscounted() const override;
	void toggle_free(bool /*is_free*/) override {}

	// ---- The store's offer, which is null until the store is initialised
	virtual std::string OfferKey() const = 0; // the family of offers, such as "CurrencyPremium"
	virtual std::string OfferName() const = 0;
	virtual hadrix::ABVariableBase* get_abv() const { return nullptr; }
	const hadrix::IAPOffer* Offer() const { return m_offer; }
	std::string OfferID() const; // empty without an offer
	static const hadrix::IAPOffer* get_offer(const std::string& offer_name);
	game::ProductTypeIAP ProductTypeIAP() const { return m_product_type; }
	game::PriceTier PriceTier() const { return m_price_tier; }
	void set_PriceTier(game::PriceTier tier) { m_price_tier = tier; }

	// The coupon noted with a receipt, and with the receipt that is being granted.
	static game::CouponType get_coupon(const hadrix::IAPReceipt& receipt);
	game::CouponType GrantedCoupon() const { return m_granted_coupon; }

	// ---- The currency that it grants
	const CurrencyDelta& Delta() const { return m_currency_delta; }
	virtual game::CurrencySource CurrencySource() const { return game::CurrencySource::IAP; }
	virtual game::CurrencyType CurrencyType() const { return m_currency_delta.CurrencyType(); }
	double get_amount(bool include_vip = true) const;

	// ---- Price texts, from the store's localised price: "US$1.99" is the prefix "US$" and the amount "1.99"
	std::string DisplayPrice() const override; // "US$ 1.99", "€1,99" or "1,99 €", whichever the store writes
	std::string DisplayPricePrefix() const;
	std::string DisplayPriceAmount() const;
	std::string Appraisal() const; // what its currency would cost at the rate of the smallest gem product

protected:
	// Overrides grant the goods and then call the base, which counts the purchase and raises the event.
	virtual void on_purchase_successful();
	void clear_pending_purchase();
	void add_listeners() override;

	game::ProductTypeIAP m_product_type = game::ProductTypeIAP::Invalid;
	CurrencyDelta m_currency_delta;

private:
	bool is_own_offer(const std::string& offer_id) const;
	std::string with_currency(const std::string& amount) const;
	void on_iap_initialized_listener();
	void on_iap_purchase_attempt_failed_listener(const hadrix::IAPTransactionInfo& info);
	void on_iap_receipt_validated_listener(const hadrix::IAPReceipt& receipt, const hadrix::IAPOffer* offer);
	void on_iap_receipt_invalidated_listener(const hadrix::IAPReceipt& receipt);

	const hadrix::IAPOffer* m_offer = nullptr; // owned by IAPManager
	game::PriceTier m_price_tier = game::PriceTier::One;
	engine::Ref<ValidationBehavior> m_purchase_source;    // of the pending purchase
	PurchaseType m_purchase_type = PurchaseType::Invalid; // Invalid while no purchase is pending
	game::CouponType m_granted_coupon = game::CouponType::Invalid;
};

} // namespace game
