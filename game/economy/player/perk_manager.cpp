#include "game/economy/player/perk_manager.h"

#include "game/animals/animal.h"
#include "game/animals/eggs/egg.h"
#include "game/economy/player/perk_definition.h"
#include "game/events/festival/festival_manager.h"

namespace game {

static std::vector<const PerkDefinition*> s_active_perks; // Reused, so that a query allocates nothing.

// Builds a query in which each given value sets the qualifier of its enumeration.
template<class... Qualifier> static PerkMetaData make_query(PerkType type, Qualifier... values)
{
	PerkMetaData query;
	query.PerkType = type;
	[[maybe_unused]] const auto qualifiers = std::tie(
	    query.AnimalCategory, query.AnimalType, query.HabitatCategory, query.HabitatType, query.LineageType,
	    query.LuckyEventType, query.ProductType, query.Rarity, query.RewardSource, query.TierType);
	((std::get<Qualifier&>(qualifiers) = values), ...);
	return query;
}

static PerkManager::Total get_active_total(const PerkMetaData& query)
{
	s_active_perks.clear();
	if (FestivalManager::FeatureState() == FeatureState::Active)
		s_active_perks.push_back(FestivalManager::ActivePerk().get());
	return PerkManager::get_total(s_active_perks, query);
}

void PerkManager::setup() { s_active_perks.reserve(10); }

double PerkManager::Total::value() const
{
	return coefficient == 1 ? additive : std::max(1.0, additive) * coefficient;
}

PerkManager::Total PerkManager::get_total(std::span<const PerkDefinition* const> perks,
                                          const PerkMetaData& query)
{
	Total total;
	if (query.PerkType == PerkType::Invalid) return total;
	for (const PerkDefinition* const perk : perks) {
		if (!perk || !perk->is_relevant(query)) continue;
		if (perk->IsAdditive())
			total.additive += perk->Value();
		else
			total.coefficient *= perk->Value();
	}
	return total;
}

double PerkManager::get_total_value(const PerkMetaData& query) { return get_active_total(query).value(); }
double PerkManager::get_total_value(PerkType type) { return get_total_value(make_query(type)); }

// Reading the lineage also makes the animal cache its offline cap, so it is read even without a perk.
double PerkManager::get_total_value(PerkType type, const Animal& animal)
{
	return get_total_value(make_query(type, animal.LineageType(), animal.HabitatCategory(),
	                                  animal.HabitatType(), animal.AnimalCategory(), animal.AnimalType(),
	                                  animal.Rarity()));
}

double PerkManager::get_total_value(PerkType type, const Egg& egg)
{
	return get_total_value(make_query(type, egg.RarityMin()));
}

double PerkManager::get_total_value(PerkType type, AnimalCategory animal_category)
{
	return get_total_value(make_query(type, animal_category));
}

double PerkManager::get_total_value(PerkType type, AnimalType animal_type)
{
	return get_total_value(make_query(type, animal_type));
}

double PerkManager::get_total_value(PerkType type, LineageType lineage_type)
{
	return get_total_value(make_query(type, lineage_type));
}

double PerkManager::get_total_value(PerkType type, LuckyEventType lucky_event_type)
{
	return get_total_value(make_query(type, lucky_event_type));
}

double PerkManager::get_total_value(PerkType type, ProductType product_type)
{
	return get_total_value(make_query(type, product_type));
}

double PerkManager::get_total_value(PerkType type, TierType tier_type)
{
	return get_total_value(make_query(type, tier_type));
}

double PerkManager::get_total_value(PerkType type, TierType tier_type, RewardSource reward_source)
{
	return get_total_value(make_query(type, tier_type, reward_source));
}

bool PerkManager::is_active(const PerkMetaData& query) { return get_active_total(query).is_active(); }
bool PerkManager::is_active(PerkType type) { return is_active(make_query(type)); }

bool PerkManager::is_active(PerkType type, LuckyEventType lucky_event_type)
{
	return is_active(make_query(type, lucky_event_type));
}

bool PerkManager::is_active(PerkType type, ProductType product_type)
{
	return is_active(make_query(type, product_type));
}

bool PerkManager::is_any_active(std::span<const PerkType> types)
{
	return std::ranges::any_of(types, [](PerkType type) { return is_active(type); });
}

} // namespace game
