// One spin of the animal gacha.
#pragma once

#include "game/base/saved_time.h"
#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"

namespace game {

// The draw runs before the purchased event, so listeners find its result in AnimalGachaManager. The price is
// refunded if nothing can be drawn.
class ProductAnimalGacha : public ProductStandard {
	COMPONENT(ProductAnimalGacha, ProductStandard)
	FIELDS(m_tier_type)

	static inline PurchasedEvent<ProductAnimalGacha> on_product_animal_gacha_purchased_event;

	void setup() override;
	void localize_strings() override;
	game::TierType TierType() const override { return m_tier_type; }
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductAnimalGacha; }
	game::ProductType ProductType() const override { return game::ProductType::AnimalGacha; }
	std::string ConfirmDescription_00() const override;
	bool IsTimed() const { return PriceCached().IsFree(); }
	double TimeAvailable() const { return IsTimed() ? m_time_available.get() : 0; } // game time

protected:
	bool deliver(const Arguments& /*arguments*/, Arguments& /*goods*/) override { return award_animal(); }
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	bool award_animal();

	game::TierType m_tier_type = game::TierType::Invalid;
	SavedTime m_time_available{"", by_next_reset};
};

} // namespace game
