// The draws of a species and of a kind of egg, the progress towards hybrid eggs, and missing content bundles.
#include "game/animals/eggs/egg_manager.h"

#include "engine/core/random.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/animal_weights.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/rules/rarity_rules.h"
#include "game/text/list_texts.h"
#include "game/util/collection_helper.h"

#include <cmath>

namespace game {

using hadrix::ABVariables;
using Candidates = EggManager::Candidates;

static Saved<bool> s_is_hybrid_unlocked{"EggManager::IsHybridUnlocked"};
static Saved<bool> s_is_hybrid_ready{"EggManager::IsHybridReady"};
static std::vector<int32_t> s_hybrid_requirements;    // Hatches for each hybrid egg; the last entry repeats.
static std::map<AnimalType, int32_t> s_hatch_weights; // Remote overrides of the species' egg weights.

void EggManager::setup_hatching()
{
	s_hybrid_requirements = StringHelper::parse_ints(ABVariables::EGG_HYBRID_SPAWN_REQUIREMENTS.Value());
	s_hatch_weights =
	    StringHelper::parse_dictionary<AnimalType, int32_t>(ABVariables::EGG_WEIGHT_ANIMAL_TYPE.Value());
}

// ---- Candidates

namespace {

// Which species an egg can hold.
struct SpeciesFilter {
	Rarity rarity_min = Rarity::Common;
	Rarity rarity_max = Rarity::Legendary;
	bool is_hybrid_only = false;

	template<class EggOrDefinition> explicit SpeciesFilter(const Ptr<EggOrDefinition>& egg)
	{
		if (!egg) return;
		rarity_min = egg->RarityMin();
		rarity_max = egg->RarityMax();
		is_hybrid_only = egg->IsHybrid();
	}
};

} // namespace

static int32_t get_hatch_weight(const AnimalDefinition& species)
{
	const auto remote = s_hatch_weights.find(species.AnimalType());
	return remote != s_hatch_weights.end() ? remote->second : species.EggWeight();
}

// While the furthest habitat is empty, only the lowest rarity among `definitions` hatches.
static Candidates select_candidates(AnimalManager::Definitions definitions, SpeciesFilter filter)
{
	std::erase_if(definitions, [&](const Ptr<AnimalDefinition>& species) {
		return !species || (filter.is_hybrid_only && !species->IsHybrid());
	});
	if (definitions.empty()) return {};
	if (HabitatManager::get_num_animals(HabitatManager::FurthestAcquired()) == 0)
		filter.rarity_max = std::ranges::min(definitions, {}, &AnimalDefinition::Rarity)->Rarity();

	Candidates candidates;
	for (const Ptr<AnimalDefinition>& species : definitions) {
		const int32_t weight = get_hatch_weight(*species);
		if (weight < 1 || species->Rarity() < filter.rarity_min || species->Rarity() > filter.rarity_max)
			continue;
		if (HabitatManager::is_unlocked(species->AnimalType()))
			candidates.emplace_back(species->AnimalType(), weight);
	}
	return candidates;
}

static Candidates select_missing(const Candidates& candidates)
{
	return CollectionHelper::find_all(candidates, [](const AnimalTypeWeight& candidate) {
		return !AnimalManager::is_acquired(candidate.AnimalType());
	});
}

// A player whose collection is behind the level gets a new species, if the egg can hold one. An egg that
// could only hatch known species holds one that the player lacks in any other open habitat, such as one that
// evolved.
static Candidates prune(const Candidates& candidates, const SpeciesFilter& filter)
{
	if (candidates.empty()) return {};
	if (const Candidates missing = select_missing(candidates); !missing.empty())
		return AnimalManager::is_forced_unaquired() ? missing : candidates;
	const Candidates elsewhere = select_missing(select_candidates(AnimalManager::get_definitions(), filter));
	return elsewhere.empty() ? candidates : elsewhere;
}

static Candidates build_candidates(AnimalCategory category, HabitatType fallback, const SpeciesFilter& filter)
{
	Candidates candidates = select_candidates(AnimalManager::get_definitions(category), filter);
	if (candidates.empty()) candidates = select_candidates(AnimalManager::get_definitions(fallback), filter);
	return prune(candidates, filter);
}

// An egg without a category of its own draws between "any category" (Invalid) and those of its inhabitants.
static AnimalCategory draw_animal_category(const Ptr<Egg>& egg)
{
	if (!egg) return AnimalCategory::Invalid;
	if (egg->AnimalCategory() != AnimalCategory::Invalid) return egg->AnimalCategory();

	std::vector<AnimalCategoryWeight> entries;
	entries.emplace_back(AnimalCategory::Invalid, ABVariables::EGG_WEIGHT_ANIMAL_CATEGORY_GLOBAL.Value());
	for (const Ptr<AnimalDefinition>& inhabitant : AnimalManager::get_definitions(egg->AnimalCategory())) {
		const AnimalCategory category = inhabitant->AnimalCategory();
		if (!std::ranges::count(entries, category, &AnimalCategoryWeight::AnimalCategory))
			entries.emplace_back(category, ABVariables::EGG_WEIGHT_ANIMAL_CATEGORY_INHABITANT.Value());
	}
	const AnimalCategoryWeight* const drawn = WeightedObjectHelper::get_random_weighted_entry(entries);
	return drawn ? drawn->AnimalCategory() : AnimalCategory::Invalid;
}

Candidates EggManager::get_candidates(const Ptr<Egg>& egg)
{
	if (egg && egg->IsReadyToHatch() && egg->IsBasic() && egg->AnimalCategory() == AnimalCategory::Invalid) {
		const AnimalType initial =
		    AnimalManager::get_next_initial_animal_type(egg->RarityMin(), egg->RarityMax());
		if (initial != AnimalType::Invalid) return {AnimalTypeWeight(initial, 1)};
	}
	return build_candidates(draw_animal_category(egg), HabitatManager::FurthestAcquired(),
	                        SpeciesFilter(egg));
}

Candidates EggManager::get_candidates(const Ptr<EggDefinition>& definition)
{
	const AnimalCategory category = definition ? definition->AnimalCategory() : AnimalCategory::Invalid;
	return build_candidates(category, HabitatManager::ActiveHabitatType(), SpeciesFilter(definition));
}

std::vector<AnimalType> EggManager::get_candidate_animal_types(const Ptr<Egg>& egg)
{
	if (!egg) return {};
	Candidates candidates = get_candidates(egg);
	WeightedObjectHelper::cache_weights(candidates);
	std::vector<AnimalType> animal_types;
	for (const AnimalTypeWeight& candidate : candidates)
		if (candidate.Weight() > 0) animal_types.push_back(candidate.AnimalType());
	return animal_types;
}

bool EggManager::can_hatch(const Ptr<Egg>& egg) { return egg && !get_candidates(egg).empty(); }
bool EggManager::can_hatch(const Ptr<EggBox>& box)
{
	return box && !get_candidates(box->Definition()).empty();
}

AnimalType EggManager::get_animal_type_to_hatch(const Ptr<Egg>& egg)
{
	if (!egg) return AnimalType::Invalid;
	Candidates candidates = get_candidates(egg);
	const AnimalTypeWeight* const drawn = WeightedObjectHelper::get_random_weighted_entry(candidates);
	return drawn ? drawn->AnimalType() : AnimalType::Invalid;
}

// ---- A random kind of egg

// The perk raises the bound by a random amount. A result above Legendary is Invalid.
static Rarity draw_rarity_bound(Rarity bound, double perk_total)
{
	if (perk_total <= 1) return bound;
	const float drawn = engine::Random::global().range(float(bound), float(bound) + float(perk_total));
	return EnumHelper::get_rarity(double(std::nearbyint(drawn)));
}

Ptr<EggDefinition> EggManager::get_definition_random(AnimalCategory category)
{
	const double perk_total = PerkManager::get_total_value(PerkType::EggRarity);
	const Rarity low = draw_rarity_bound(Rarity::Common, perk_total);
	const Rarity high = draw_rarity_bound(Rarity::Legendary, perk_total);
	const std::vector<Ptr<EggDefinition>>& all = get_definitions();
	const auto matching = CollectionHelper::find_all(all, [&](const Ptr<EggDefinition>& definition) {
		return (category == AnimalCategory::Invalid || definition->AnimalCategory() == category) &&
		       definition->RarityMin() >= low && definition->RarityMax() <= high;
	});
	if (Ptr<EggDefinition> drawn = WeightedObjectHelper::get_random_weighted_entry(matching)) return drawn;
	if (Ptr<EggDefinition> drawn = WeightedObjectHelper::get_random_weighted_entry(all)) return drawn;
	return all.empty() ? nullptr : all.front();
}

// ---- Hybrid eggs

int32_t EggManager::PlayerLevelRequirementHybrid()
{
	return ABVariables::EGG_PLAYER_LEVEL_REQUIREMENT_HYBRID.Value();
}
bool EggManager::IsHybridUnlocked() { return s_is_hybrid_unlocked; }
void EggManager::set_IsHybridUnlocked(bool is_unlocked) { s_is_hybrid_unlocked = is_unlocked; }
bool EggManager::IsHybridReady() { return s_is_hybrid_ready; }
void EggManager::set_IsHybridReady(bool is_ready) { s_is_hybrid_ready = is_ready; }

static int32_t get_num_hatches_counted()
{
	return Statistics::get_num_eggs_hatched_per_player_level(EggManager::PlayerLevelRequirementHybrid(),
	                                                         PlayerManager::Level());
}

float EggManager::get_egg_hybrid_progress(int32_t& current, int32_t& requirement, int32_t offset)
{
	current = offset + get_num_hatches_counted();
	requirement = 0;
	for (const int32_t step : s_hybrid_requirements) {
		requirement = step;
		if (step < 1 || current < step) break;
		current -= step;
	}
	if (requirement < 1) return 0;
	current %= requirement;
	return float(current) / float(requirement);
}

float EggManager::get_egg_hybrid_progress_percent()
{
	int32_t current = 0;
	int32_t requirement = 0;
	return get_egg_hybrid_progress(current, requirement);
}

void EggManager::evaluate_hybrid_requirements()
{
	if (!IsHybridUnlocked()) set_IsHybridUnlocked(PlayerManager::Level() >= PlayerLevelRequirementHybrid());
	if (IsHybridReady() || !IsHybridUnlocked() || get_egg_hybrid_progress_percent() > 0) return;
	// The progress is also 0 while nothing counts, as after the remote level was raised above the player's.
	if (get_num_hatches_counted() > 0) set_IsHybridReady(true);
}

// ---- Content bundles

// Returns Invalid if some candidate can hatch now.
static AssetBundleType find_awaited_bundle(Candidates candidates)
{
	if (WeightedObjectHelper::get_random_weighted_entry(candidates)) return AssetBundleType::Invalid;
	for (const AnimalTypeWeight& candidate : candidates) {
		const AssetBundleType bundle = candidate.AssetBundleType();
		if (bundle != AssetBundleType::Invalid && !AssetBundleManager::is_available_on_disk(bundle))
			return bundle;
	}
	return AssetBundleType::Invalid;
}

bool EggManager::is_waiting_for_asset_bundle(const Ptr<Egg>& egg, AssetBundleType& bundle)
{
	bundle = egg ? find_awaited_bundle(get_candidates(egg)) : AssetBundleType::Invalid;
	return bundle != AssetBundleType::Invalid;
}

bool EggManager::is_waiting_for_asset_bundle(const Ptr<EggDefinition>& definition, AssetBundleType& bundle)
{
	bundle = find_awaited_bundle(get_candidates(definition));
	return bundle != AssetBundleType::Invalid;
}

bool EggManager::is_waiting_for_asset_bundle(const Ptr<Egg>& egg)
{
	AssetBundleType bundle = AssetBundleType::Invalid;
	return is_waiting_for_asset_bundle(egg, bundle);
}

bool EggManager::is_waiting_for_asset_bundle(const Ptr<EggDefinition>& definition)
{
	AssetBundleType bundle = AssetBundleType::Invalid;
	return is_waiting_for_asset_bundle(definition, bundle);
}

void EggManager::check_asset_bundles()
{
	s_is_waiting_for_asset_bundle = false;
	for (const Ptr<Egg>& egg : get_eggs()) {
		AssetBundleType bundle = AssetBundleType::Invalid;
		if (!is_waiting_for_asset_bundle(egg, bundle)) continue;
		s_is_waiting_for_asset_bundle = true;
		AssetBundleManager::set_player_level_requirement(bundle, 0);
	}
}

} // namespace game
