/*
 * Sells one animal, taking its name from the species definition and creating the animal on
 * delivery. The definition is either set from outside or looked up by type at refresh, and without
 * it the product is neither available nor purchasable.
 */
#include "game/shop/products/animals/product_animal.h"

#include "engine/content/texts.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"

namespace game {

void ProductAnimal::set_animal(const Ptr<AnimalDefinition>& definition)
{
	if (!definition) return;
	m_definition = definition;
	refresh();
}

void ProductAnimal::refresh()
{
	// Looks up only what is missing, so a definition stored by set_animal() outlives this and
	// later refreshes.
	if (!m_definition) m_definition = AnimalManager::get_definition(m_animal_type);
	ProductStandard::refresh();
}

void ProductAnimal::localize_strings()
{
	const std::string name = m_definition ? m_definition->DisplayName() : "";
	localize_title(name);
	set_DisplayName(name);
}

std::string ProductAnimal::DisplayName() const
{
	return m_definition ? m_definition->DisplayName() : engine::Texts::get("LABEL_ANIMALS");
}

Rarity ProductAnimal::Rarity() const { return AnimalManager::get_rarity(m_animal_type); }

bool ProductAnimal::deliver(const Arguments&, Arguments&)
{
	// A null result replaces the animal of the previous purchase too, and makes the delivery count
	// as failed.
	m_animal = AnimalManager::create_animal(m_definition, AnimalSource::Product);
	return bool(m_animal);
}

void ProductAnimal::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                 const Arguments& arguments)
{
	on_product_animal_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
