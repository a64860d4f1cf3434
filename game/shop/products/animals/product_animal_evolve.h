// Evolves an owned animal for treats.
#pragma once

#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

#include <map>

namespace game {

class Animal;
class AnimalDefinition;
enum class AnimalType : int32_t;

// One product serves all animals: call set_price() for the animal just before reading the price or buying.
// The price follows the rarity of the evolved form, and comes from a remote variable.
class ProductAnimalEvolve : public ProductStandard {
	COMPONENT(ProductAnimalEvolve, ProductStandard)

	static inline PurchasedEvent<ProductAnimalEvolve, const Ptr<game::Animal>&>
	    on_product_animal_evolve_purchased_event;

	// Chooses the animal and returns its price, which is the authored one if the rarity has no valid price.
	CurrencyDelta set_price(const Ptr<game::Animal>& animal);
	const Ptr<game::Animal>& Animal() const { return m_animal; }
	const Ptr<AnimalDefinition>& Definition() const { return m_definition; } // The form it evolves into.

	// ---- Prices. A rarity without a price gives 0 or CurrencyDelta::INVALID.
	static double calculate_price_amount(game::Rarity rarity, bool* is_affected_by_perk = nullptr);
	static CurrencyDelta get_price(game::Rarity rarity, bool* is_affected_by_perk = nullptr);
	static CurrencyDelta get_price(const Ptr<AnimalDefinition>& target, bool* is_affected_by_perk = nullptr);
	static CurrencyDelta get_price(AnimalType target, bool* is_affected_by_perk = nullptr);
	static CurrencyDelta get_price(const Ptr<game::Animal>& animal); // The price of its next stage.

	void setup() override;
	void localize_strings() override;
	bool IsAvailable() const override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductAnimalEvolve; }
	game::ProductType ProductType() const override { return game::ProductType::AnimalEvolve; }
	std::string ConfirmDescription_00() const override;

protected:
	bool prepare_purchase(const Arguments& arguments) override;
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	static inline std::map<game::Rarity, double> s_prices; // in treats, before perks

	Ptr<game::Animal> m_animal;
	Ptr<AnimalDefinition> m_definition;
};

} // namespace game
