/*
 * Prices and carries out the evolution of one chosen animal, with a table of treat prices by
 * rarity that all instances share. setup() fills the table, and set_price() then stores the animal
 * with its next form and prices that form. The purchase works on this stored pair, so set_price()
 * has to come before it.
 */
#include "game/shop/products/animals/product_animal_evolve.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/enums/currency_source.h"
#include "game/text/list_texts.h"
#include "game/text/sprite_helper.h"

#include <cmath>

namespace game {

using engine::Texts;

void ProductAnimalEvolve::setup()
{
	ProductStandard::setup();
	s_prices = StringHelper::parse_by_rarity(hadrix::ABVariables::PRODUCT_ANIMAL_EVOLVE_PRICES.Value());
}

void ProductAnimalEvolve::localize_strings()
{
	set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_ANIMAL_EVOLVE"));
}

bool ProductAnimalEvolve::IsAvailable() const
{
	return AnimalManager::IsEvolutionUnlocked() && ProductStandard::IsAvailable();
}

std::string ProductAnimalEvolve::ConfirmDescription_00() const
{
	if (!m_animal || !m_definition) return Texts::get("ERROR_NULL_PRODUCT");
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_ANIMAL_EVOLVE",
	                     {m_animal->DisplayName(), m_definition->DisplayName()});
}

// ---- Prices

CurrencyDelta ProductAnimalEvolve::set_price(const Ptr<game::Animal>& animal)
{
	// Both members change together, even when no price is found, so the confirm text and the
	// purchase refer to the same animal as the price.
	m_animal = animal;
	m_definition = AnimalManager::get_definition_evolve(animal);
	bool is_affected_by_perk = false;
	const CurrencyDelta price = get_price(m_definition, &is_affected_by_perk);
	// The sprite follows the price that was kept, not the one computed: the authored price that
	// stands in for an invalid one may have another currency.
	m_sprite_name =
	    SpriteHelper::get_sprite_name(set_price_or_cached(price, is_affected_by_perk).CurrencyType());
	return m_price;
}

double ProductAnimalEvolve::calculate_price_amount(game::Rarity rarity, bool* is_affected_by_perk)
{
	// Cleared first because the return for an unpriced rarity skips apply_perk(), which would
	// leave the caller with an old value.
	if (is_affected_by_perk) *is_affected_by_perk = false;
	const auto price = s_prices.find(rarity);
	if (price == s_prices.end()) return 0;
	// Rounds up after the perk, so the price is whole: if a perk turned 25 into 22.5, the price
	// would be 23.
	return std::ceil(apply_perk(price->second, game::ProductType::AnimalEvolve, is_affected_by_perk));
}

CurrencyDelta ProductAnimalEvolve::get_price(game::Rarity rarity, bool* is_affected_by_perk)
{
	const double amount = calculate_price_amount(rarity, is_affected_by_perk);
	// The amount is 0 for a rarity without a price, which would otherwise read as a free
	// evolution.
	if (!s_prices.contains(rarity)) return CurrencyDelta::INVALID;
	return {CurrencyType::Treat, amount, game::CurrencySource::ProductAnimalEvolve};
}

CurrencyDelta ProductAnimalEvolve::get_price(const Ptr<AnimalDefinition>& target, bool* is_affected_by_perk)
{
	// A null target, as for an animal without a next form, is looked up as Rarity::Invalid and
	// gives an invalid price unless the table has an entry for it.
	return get_price(target ? target->Rarity() : game::Rarity::Invalid, is_affected_by_perk);
}

CurrencyDelta ProductAnimalEvolve::get_price(AnimalType target, bool* is_affected_by_perk)
{
	return get_price(AnimalManager::get_definition(target), is_affected_by_perk);
}

CurrencyDelta ProductAnimalEvolve::get_price(const Ptr<game::Animal>& animal)
{
	return get_price(AnimalManager::get_definition_evolve(animal));
}

// ---- Buying

bool ProductAnimalEvolve::prepare_purchase(const Arguments&)
{
	// Asks the animal again at the time of purchase, since it may have changed after set_price()
	// chose the form.
	return m_animal && m_animal->is_evolvable(m_definition);
}

// Listeners of the evolution may price the product anew, so the animal travels with the goods.
bool ProductAnimalEvolve::deliver(const Arguments&, Arguments& goods)
{
	const Ptr<game::Animal> animal = m_animal;
	const Ptr<AnimalDefinition> target = m_definition;
	goods.emplace_back(animal);
	return animal->evolve(target);
}

void ProductAnimalEvolve::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                       const Arguments& arguments)
{
	// Takes the animal from the arguments, because m_animal may already belong to a newer
	// set_price() call.
	on_product_animal_evolve_purchased_event(*this, QuibHelper::get<game::Animal>(arguments), price,
	                                         get_purchase_type(arguments), source);
}

} // namespace game
