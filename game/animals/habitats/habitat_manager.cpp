// Which habitats the player has, and who lives in them.
#include "game/animals/habitats/habitat_manager.h"

#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_helper.h"

namespace game {

using CollectionHelper::value_or_default;

// Stays Invalid until refresh() finds that it is not acquired and puts the lineage's first habitat
// in its place.
static Saved<HabitatType> s_active_habitat_type{"HabitatManager::ActiveHabitatType", HabitatType::Invalid};
static std::map<HabitatType, Saved<bool>> s_is_acquired; // An entry for each definition.
static std::map<HabitatType, Ptr<HabitatDefinition>> s_definition_map;
// The reverse of the definitions' species lists, built in setup() so that a species finds its
// habitat without a search through all definitions.
static std::map<AnimalType, HabitatType> s_habitats_by_animal_type;

// Adapter for the hook in AssetBundleManager, which passes a position in the active lineage
// instead of a habitat type.
static bool is_acquired_or_full_at(int32_t index)
{
	const HabitatType habitat =
	    EnumHelper::value_or_default_enum(LineageManager::ActiveHabitatTypes(), index);
	return HabitatManager::is_acquired(habitat) || HabitatManager::is_full(habitat);
}

void HabitatManager::setup()
{
	add_listeners();
	for (const Ptr<HabitatDefinition>& definition : Data()->m_definitions) {
		const HabitatType type = definition->HabitatType();
		s_definition_map[type] = definition;
		for (const AnimalType animal_type : definition->AnimalTypes())
			s_habitats_by_animal_type[animal_type] = type;
		// Without a flag these two types can never be acquired: is_acquired() finds nothing and
		// acquire_habitat() returns false. try_emplace leaves a flag that already exists
		// untouched.
		if (type != HabitatType::Invalid && type != HabitatType::ComingSoon)
			s_is_acquired.try_emplace(type, "HabitatManager::AcquiredHabitat" + EnumHelper::get_string(type));
	}
	// These hooks read the maps filled above, so they are handed over last.
	AssetBundleManager::s_is_habitat_acquired_or_full = &is_acquired_or_full_at;
	AssetBundleManager::s_users[AssetBundleManager::Habitats] = {&IsWaitingForAssetBundle,
	                                                             &check_asset_bundles};
}

void HabitatManager::add_listeners()
{
	listen<&on_animal_acquired_listener>(Animal::on_animal_acquired_event);
	listen<&wait_to_set_active_objective>(Animal::on_animal_evolved_event);
	listen<&on_animal_feed_listener>(Animal::on_animal_feed_event);
	listen<&on_candy_sold_listener>(CandyManager::on_candy_sold_event);
}

void HabitatManager::refresh()
{
	const HabitatType first = LineageManager::get_habitat_type_first();
	// Does nothing if the first habitat is owned already. It comes before the next check so that
	// the fallback is itself an acquired habitat.
	acquire_habitat(first);
	// Written directly and not through set_active_habitat(), so this correction raises no
	// on_habitat_changed_event.
	if (!is_acquired(ActiveHabitatType())) s_active_habitat_type = first;
	for (const HabitatType habitat : LineageManager::ActiveHabitatTypes()) house_animals(habitat);
	check_asset_bundles();
	// Computed here as well because acquire_habitat() returns early, without updating it, for a
	// habitat that is already owned. The objective depends on the furthest habitat, so it is set
	// afterwards.
	s_furthest_acquired = get_habitat_type_max_acquired(LineageManager::ActiveLineageType());
	set_active_objective();
}

void HabitatManager::on_animal_acquired_listener(const Ptr<Animal>& animal)
{
	// The animal gets its socket whether or not an objective is due.
	assign_socket(animal);
	wait_to_set_active_objective();
}

// ---- The active habitat

HabitatType HabitatManager::ActiveHabitatType() { return s_active_habitat_type; }

void HabitatManager::set_active_habitat(HabitatType habitat_type)
{
	const HabitatType previous = ActiveHabitatType();
	// Choosing the active habitat again, or one not acquired, changes nothing and raises no event.
	if (habitat_type == previous || !is_acquired(habitat_type)) return;
	s_active_habitat_type = habitat_type;
	on_habitat_changed_event(previous, habitat_type);
}

// ---- Acquiring

bool HabitatManager::is_acquired(HabitatType habitat_type)
{
	// Uses find, so asking about a type without a flag adds no entry; such a type counts as not
	// acquired.
	const auto flag = s_is_acquired.find(habitat_type);
	return flag != s_is_acquired.end() && flag->second;
}

bool HabitatManager::is_acquired(const Ptr<HabitatDefinition>& definition)
{
	return definition && is_acquired(definition->HabitatType());
}

// Tests the last habitat alone. It stands for all of them only while habitats are acquired in the
// lineage's order, which acquire_habitat() does not enforce.
bool HabitatManager::is_last_acquired() { return is_acquired(LineageManager::get_habitat_type_last()); }

bool HabitatManager::is_locked(HabitatType habitat_type)
{
	// An acquired habitat is never locked, even if the one before it is incomplete.
	if (is_acquired(habitat_type)) return false;
	const HabitatType previous = LineageManager::get_habitat_type_previous(habitat_type);
	// Without a previous habitat there is nothing to complete, so the first one is unlocked.
	// Otherwise 9 of 10 species in the previous habitat give 0.9 and keep this one locked, and the
	// tenth brings it to 1 and unlocks it.
	return previous != HabitatType::Invalid && get_progress_percent(previous) < 1;
}

HabitatType HabitatManager::get_habitat_type_max_acquired(LineageType lineage_type)
{
	HabitatType furthest = HabitatType::Invalid;
	// The last match wins, so the result depends on the order of the lineage's list. A gap does
	// not stop the search: with the first and third acquired, the third is returned.
	for (const HabitatType habitat : LineageManager::get_habitat_types(lineage_type))
		if (is_acquired(habitat)) furthest = habitat;
	return furthest;
}

bool HabitatManager::acquire_habitat(HabitatType habitat_type)
{
	const auto flag = s_is_acquired.find(habitat_type);
	// Returns false both for a type without a flag and for a habitat already owned, so the event
	// below is raised once for each acquisition.
	if (flag == s_is_acquired.end() || flag->second) return false;

	// The flag is set first because get_habitat_type_max_acquired() reads it a few steps below.
	flag->second = true;
	save_socket_acquired(habitat_type, 0);
	house_animals(habitat_type);
	// Updated before the event, so that listeners who ask for FurthestAcquired() get the new
	// habitat.
	s_furthest_acquired = get_habitat_type_max_acquired(LineageManager::ActiveLineageType());
	on_habitat_acquired_event(habitat_type);
	return true;
}

// ---- Who lives where

Ptr<HabitatDefinition> HabitatManager::get_definition(HabitatType habitat_type)
{
	return value_or_default(s_definition_map, habitat_type);
}

HabitatType HabitatManager::get_habitat_type(AnimalType animal_type)
{
	return value_or_default(s_habitats_by_animal_type, animal_type, HabitatType::Invalid);
}

HabitatType HabitatManager::get_habitat_type(const Ptr<AnimalDefinition>& definition)
{
	return definition ? get_habitat_type(definition->AnimalType()) : HabitatType::Invalid;
}

HabitatType HabitatManager::get_habitat_type(const Ptr<Animal>& animal)
{
	return animal ? get_habitat_type(animal->AnimalType()) : HabitatType::Invalid;
}

const HabitatManager::AnimalTypes& HabitatManager::get_animal_types(HabitatType habitat_type)
{
	// The method returns a reference, so an unknown habitat needs an empty list that outlives the
	// call. A found list stays valid because s_definition_map keeps holding its definition.
	static const AnimalTypes s_none;
	const auto definition = get_definition(habitat_type);
	return definition ? definition->AnimalTypes() : s_none;
}

HabitatManager::AnimalTypes HabitatManager::get_animal_types(LineageType lineage_type)
{
	AnimalTypes types;
	for (const HabitatType habitat : LineageManager::get_habitat_types(lineage_type))
		std::ranges::copy(get_animal_types(habitat), std::back_inserter(types));
	return types;
}

HabitatManager::Animals HabitatManager::get_animals(HabitatType habitat_type)
{
	return AnimalManager::get_animals(habitat_type);
}

std::vector<AnimalCategory> HabitatManager::get_animal_categories(HabitatType habitat_type)
{
	std::vector<AnimalCategory> categories;
	for (const Ptr<Animal>& animal : get_animals(habitat_type))
		categories.push_back(animal->AnimalCategory());
	return categories;
}

HabitatManager::AnimalTypes HabitatManager::get_animal_types_base(HabitatType habitat_type)
{
	AnimalTypes types;
	for (const Ptr<Animal>& animal : get_animals(habitat_type)) {
		// Owning species A and a hybrid of B and C yields A, B, C. Repeats are kept: a hybrid of A
		// and B next to a plain A yields A twice.
		if (animal->IsHybrid())
			std::ranges::copy(animal->BaseTypes(), std::back_inserter(types));
		else
			types.push_back(animal->AnimalType());
	}
	return types;
}

void HabitatManager::get_progress(HabitatType habitat_type, int32_t& num_animals, int32_t& num_animal_types)
{
	num_animals = get_num_animals(habitat_type);
	num_animal_types = int32_t(get_animal_types(habitat_type).size());
}

float HabitatManager::get_progress_percent(HabitatType habitat_type)
{
	const size_t num_species = get_animal_types(habitat_type).size();
	// A habitat without species, or without a definition, gives 0 instead of a division by zero.
	// is_locked() therefore treats it as incomplete.
	return num_species > 0 ? float(get_num_animals(habitat_type)) / float(num_species) : 0;
}

bool HabitatManager::is_full(HabitatType habitat_type)
{
	const int32_t num_sockets = get_num_sockets_acquired(habitat_type);
	// Full refers to acquired sockets, not to species. With 3 sockets and 3 animals the habitat is
	// full, though with 10 species its progress is only 0.3. A habitat without acquired sockets is
	// not full.
	return num_sockets > 0 && get_num_animals(habitat_type) >= num_sockets;
}

bool HabitatManager::is_full(const Ptr<HabitatDefinition>& definition)
{
	return definition && is_full(definition->HabitatType());
}

// The caller picks the getter through a member pointer. The cap applies to the finished sum, so
// even a sum that overflowed to infinity comes back as MAX_VALUE.
static double sum_over_animals(HabitatType habitat_type, double (Animal::*value)() const)
{
	double sum = 0;
	for (const Ptr<Animal>& animal : HabitatManager::get_animals(habitat_type)) sum += (*animal.*value)();
	return std::min(sum, Main::MAX_VALUE);
}

double HabitatManager::get_profit_per_second(HabitatType habitat_type)
{
	return sum_over_animals(habitat_type, &Animal::ProfitPerSecond);
}

double HabitatManager::get_profit_per_second_no_timed_bonus(HabitatType habitat_type)
{
	return sum_over_animals(habitat_type, &Animal::ProfitPerSecondNoTimedBonus);
}

// ---- Pictures and content bundles

std::string HabitatManager::get_sprite_name(HabitatType habitat_type)
{
	const auto definition = get_definition(habitat_type);
	return definition ? definition->SpriteName() : "";
}

std::string HabitatManager::get_sprite_name_small(HabitatType habitat_type)
{
	const auto definition = get_definition(habitat_type);
	return definition ? definition->SpriteNameSmall() : "";
}

std::vector<AssetBundleType> HabitatManager::get_asset_bundle_types(HabitatType habitat_type)
{
	const auto definition = get_definition(habitat_type);
	return definition ? definition->AssetBundleTypes() : std::vector<AssetBundleType>();
}

bool HabitatManager::is_available_on_disk(HabitatType habitat_type)
{
	const std::vector<AssetBundleType> bundles = get_asset_bundle_types(habitat_type);
	const bool is_built_in = bundles.empty() || bundles == std::vector{AssetBundleType::Invalid};
	// A built-in habitat is available without asking AssetBundleManager.
	return is_built_in || AssetBundleManager::is_available_on_disk(bundles);
}

void HabitatManager::check_asset_bundles()
{
	// Only acquired habitats can cause a wait, but those of every lineage count, not just the
	// active one. The result is stored, so it has to be computed again after a habitat is acquired
	// or a bundle arrives.
	s_is_waiting_for_asset_bundle = std::ranges::any_of(
	    s_is_acquired, [](const auto& entry) { return entry.second && !is_available_on_disk(entry.first); });
}

} // namespace game
