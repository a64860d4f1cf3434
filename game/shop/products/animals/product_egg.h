// An egg of a fixed type for sale.
#pragma once

#include "game/enums/animal_category.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_type.h"
#include "game/shop/products/product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Egg;
class EggDefinition;

// The bought egg gets no socket: the shop hands it straight to the hatch screen.
class ProductEgg : public ProductStandard {
	COMPONENT(ProductEgg, ProductStandard)
	FIELDS(m_egg_type, m_animal_category)

	static inline PurchasedEvent<ProductEgg, const Ptr<game::Egg>&> on_product_egg_purchased_event;

	game::EggType EggType() const { return m_egg_type; }
	game::AnimalCategory AnimalCategory() const { return m_animal_category; } // Invalid means any category.
	const Ptr<EggDefinition>& Definition() const { return m_definition; } // Null before the first refresh.
	const Ptr<game::Egg>& Egg() const { return m_egg; }                   // Of the last purchase.

	void refresh() override;
	void localize_strings() override;
	game::Rarity Rarity() const override;
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductEgg; }
	game::ProductType ProductType() const override { return game::ProductType::Egg; }
	std::string ConfirmDescription_00() const override;

protected:
	bool deliver(const Arguments& arguments, Arguments& goods) override;
	void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                  const Arguments& arguments) override;

private:
	game::EggType m_egg_type = game::EggType::Invalid;
	game::AnimalCategory m_animal_category = game::AnimalCategory::Invalid;
	Ptr<EggDefinition> m_definition;
	Ptr<game::Egg> m_egg;
};

} // namespace game
