// Ends an egg's incubation for premium currency.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Egg;
enum class EggType : int32_t;

// The price rises with the time left, a little less than in proportion. set_price() chooses the egg.
class ProductEggAccelerate : public ProductStandard {
	COMPONENT(ProductEggAccelerate, ProductStandard)

	static inline PurchasedEvent<ProductEggAccelerate> on_product_egg_accelerate_purchased_event;

	const Ptr<game::Egg>& Egg() const { return m_egg; }
	game::EggType EggType() const;

	static double calculate_price_amount(const Ptr<game::Egg>& egg,
	                                     bool* is_affected_by_perk = nullptr); // 0 for null
	static CurrencyDelta get_price(const Ptr<game::Egg>& egg,
	                               bool* is_affected_by_perk = nullptr); // Invalid for null
	const CurrencyDelta& set_price(const Ptr<game::Egg>& egg); // Keeps the authored price if no time is left.

	void localize_strings() override;
	game::CurrencySource CurrencySource() const override
	{
		return game::CurrencySource::ProductEggAccelerate;
	}
	game::ProductType ProductType() const override { return game::ProductType::EggAccelerate; }
	std::string ConfirmDescription_00() const override;

protected:
	bool prepare_purchase(const Arguments&) override { return bool(m_egg); }
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	Ptr<game::Egg> m_egg;
};

} // namespace game
