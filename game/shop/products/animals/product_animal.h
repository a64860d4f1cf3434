// Sells one animal of a fixed species.
#pragma once

#include "game/enums/animal_type.h"
#include "game/enums/currency_source.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class AnimalDefinition;

// Buying a species that the player already owns fails and refunds the price.
class ProductAnimal : public ProductStandard {
	COMPONENT(ProductAnimal, ProductStandard)
	FIELDS(m_animal_type)

	static inline PurchasedEvent<ProductAnimal> on_product_animal_purchased_event;

	game::AnimalType AnimalType() const { return m_animal_type; }
	const Ptr<AnimalDefinition>& Definition() const { return m_definition; } // Null before the first refresh.
	const Ptr<game::Animal>& Animal() const { return m_animal; }             // From the last purchase.
	void set_animal(const Ptr<AnimalDefinition>& definition);                // Null is ignored.

	void refresh() override;
	void localize_strings() override;
	std::string DisplayName() const override;
	game::Rarity Rarity() const override;
	bool IsAvailable() const override { return m_definition && ProductStandard::IsAvailable(); }
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductAnimal; }
	game::ProductType ProductType() const override { return game::ProductType::Animal; }

protected:
	bool prepare_purchase(const Arguments&) override { return bool(m_definition); }
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	game::AnimalType m_animal_type = game::AnimalType::Invalid;

	Ptr<AnimalDefinition> m_definition;
	Ptr<game::Animal> m_animal;
};

} // namespace game
