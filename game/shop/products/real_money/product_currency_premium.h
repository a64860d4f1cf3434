// Gems for real money.
#pragma once

#include "game/shop/products/real_money/product_iap.h"
#include "game/util/ptr.h"

#include <span>

namespace game {

class AnimalDefinition;

class ProductCurrencyPremium : public ProductIAP {
	COMPONENT(ProductCurrencyPremium, ProductIAP)
	FIELDS(m_lineage_type)

	static constexpr const char* OFFER_KEY = "CurrencyPremium";

	static inline engine::Event<ProductCurrencyPremium&, PurchaseType, ValidationBehavior* /*source*/>
	    on_product_currency_premium_purchased_event;

	// Returns the first product of that tier, or else of the next higher tier that has one; null if none has.
	static ProductCurrencyPremium* get_product(std::span<ProductCurrencyPremium* const> products,
	                                           game::PriceTier tier);

	bool IsPack() const;
	bool IsVanilla() const; // gems and nothing else
	bool IsVanillaDiscount() const;
	virtual int32_t NumRewards() const { return 0; }

	void localize_strings() override;
	game::LineageType LineageType() const override { return m_lineage_type; }
	std::string OfferKey() const override { return OFFER_KEY; }
	std::string OfferName() const override;

	// ---- Values that widgets may keep with the product; no rule reads them.
	const Ptr<game::AnimalDefinition>& AnimalDefinition() const { return m_animal_definition; }
	void set_AnimalDefinition(const Ptr<game::AnimalDefinition>& animal) { m_animal_definition = animal; }
	double PreviousDelta() const { return m_previous_delta; }
	void set_PreviousDelta(double delta) { m_previous_delta = delta; }

protected:
	void on_purchase_successful() override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	game::LineageType m_lineage_type = game::LineageType::Invalid;
	Ptr<game::AnimalDefinition> m_animal_definition;
	double m_previous_delta = 0;
};

} // namespace game
