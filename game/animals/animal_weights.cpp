/*
 * Turns authored hatch weights into the cached ones a draw reads through Weight(). The cached
 * value goes stale when a bonus, perk or bundle changes, so cache_weight() has to run before a
 * draw.
 */
#include "game/animals/animal_weights.h"

#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/enums/animal_type.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/util/math_helper_quib.h"

namespace game {

int32_t AnimalWeight::get_weight(double perk_total) const
{
	const int32_t weight = m_weight + m_weight_bonus;
	// A perk total of 1 or less is ignored and never lowers the chance: 10 plus a bonus of 5 gives
	// 30 at a total of 2, and 15 at 0.5.
	return perk_total > 1 ? MathHelperQuib::to_int(perk_total * weight) : weight;
}

void AnimalCategoryWeight::cache_weight()
{
	m_cached_weight = get_weight(PerkManager::get_total_value(PerkType::EggChance, m_animal_category));
}

AnimalTypeWeight::AnimalTypeWeight(game::AnimalType animal_type, int32_t weight)
    : AnimalWeight(weight),
      m_animal_type(animal_type),
      m_asset_bundle_type(AnimalManager::get_asset_bundle_type(animal_type))
{}

void AnimalTypeWeight::cache_weight()
{
	// Cleared first, so that both early returns leave the entry at weight 0.
	m_cached_weight = 0;
	if (m_animal_type == AnimalType::Invalid) return;
	if (m_asset_bundle_type != AssetBundleType::Invalid &&
	    !AssetBundleManager::is_available_on_disk(m_asset_bundle_type))
		return;
	m_cached_weight = get_weight(PerkManager::get_total_value(PerkType::EggChance, m_animal_type));
}

void add_candidate(std::vector<Ptr<AnimalTypeWeight>>& candidates, AnimalType animal_type)
{
	if (const Ptr<AnimalDefinition> definition = AnimalManager::get_definition(animal_type))
		candidates.push_back(std::make_shared<AnimalTypeWeight>(animal_type, definition->EggWeight()));
}

} // namespace game
