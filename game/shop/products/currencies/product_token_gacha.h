// Tokens that pay for spins of the animal gacha.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/currencies/product_currency.h"

namespace game {

// Takes its level requirement from the gacha instead of the authored field, and adds the gacha's
// unlock state to the usual conditions for being available.
class ProductTokenGacha : public ProductCurrency {
	COMPONENT(ProductTokenGacha, ProductCurrency)
	FIELDS(m_tier_type)

	static inline PurchasedEvent<ProductTokenGacha> on_product_token_gacha_purchased_event;

	game::TierType TierType() const override { return m_tier_type; }
	bool IsAvailable() const override;
	int32_t PlayerLevelRequirement() const override; // the gacha's
	void localize_strings() override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductTokenGacha; }
	game::ProductType ProductType() const override { return game::ProductType::TokenGacha; }
	// Drops the second confirmation line; the first one is inherited.
	std::string ConfirmDescription_01() const override { return {}; }

protected:
	void send_product_purchased_event(const game::CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	// Nothing here derives it from CurrencyType(), which picks the display name, so the two have
	// to be authored to match.
	game::TierType m_tier_type = game::TierType::Invalid;
};

} // namespace game
