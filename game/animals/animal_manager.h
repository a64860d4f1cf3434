// The player's animals and the definitions of all species.
#pragma once

#include "engine/core/function.h"
#include "game/animals/animal_category_definition.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_evolution_definition.h"
#include "game/animals/animal_name_definition.h"
#include "game/base/manager_singleton.h"
#include "game/resources/resource_id.h"
#include "game/util/ptr.h"

#include <string>
#include <vector>

namespace game {

class Animal;
class CurrencyDelta;
enum class AnimalCategory : int32_t;
enum class AnimalEvolutionLine : int32_t;
enum class AnimalSource : int32_t;
enum class AnimalType : int32_t;
enum class CurrencySource : int32_t;
enum class HabitatType : int32_t;
enum class LineageType : int32_t;
enum class Rarity : int32_t;

// Loads, creates and destroys the animals, and answers questions about species. A lookup that finds nothing
// returns null, an empty list or Invalid.
class AnimalManager : public ManagerSingleton<AnimalManager> {
	COMPONENT(AnimalManager, ManagerSingleton<AnimalManager>)
	FIELDS(m_default_portrait, m_default_world_object, m_definitions, m_definitions_animal_category,
	       m_definitions_animal_evolution, m_definitions_animal_name)

	using Animals = std::vector<Ptr<Animal>>;
	using Definitions = std::vector<Ptr<AnimalDefinition>>;
	using AnimalTypes = std::vector<AnimalType>;
	using DefinitionTest = std::function<bool(const AnimalDefinition&)>;

	static constexpr int32_t NAME_LENGTH_LIMIT = 13; // characters

	static void setup();
	static void refresh();
	static void refresh_feed_boost();
	static void check_asset_bundles();
	static bool IsWaitingForAssetBundle();

	// ---- Creating and destroying
	// Returns null if the species is unknown or owned already, or the source is Invalid.
	static Ptr<Animal> create_animal(const Ptr<AnimalDefinition>& definition, AnimalSource source);
	static Ptr<Animal> create_animal(AnimalType animal_type, AnimalSource source);
	static void create_animals(const AnimalTypes& animal_types, AnimalSource source);
	static void destroy(const Ptr<Animal>& animal); // In the next frame, or before an earlier save.
	static void destroy(const Animals& animals);

	// ---- Owned animals
	static int32_t NumAnimals();
	static int32_t NumFeedBoosts();
	static int32_t NumHexValues(); // The number of save slots, free ones included.
	static int32_t get_num_new_animals();
	static const Animals& get_animals(); // By save slot; a free slot holds null.
	static Animals get_animals(const AnimalTypes& animal_types);
	static Animals get_animals(HabitatType habitat_type);
	static Ptr<Animal> get_animal(AnimalType animal_type);
	static Ptr<Animal> get_animal(const std::function<bool(const Animal&)>& test);
	static Ptr<Animal> get_animal(const std::string& hex);
	static Ptr<Animal> get_animal_oldest(bool is_on_disk);
	static Ptr<Animal> get_animal_youngest(bool is_on_disk);
	static bool is_acquired(AnimalType animal_type);
	static bool is_acquired(const Ptr<AnimalDefinition>& definition);
	static bool is_acquired(const Ptr<Animal>& animal);
	static bool is_acquired(Rarity rarity); // Also counts species that have since evolved.

	struct SpeciesCount {
		int32_t num_acquired = 0;
		int32_t num_unacquired = 0;
		int32_t rarity_acquired = 0; // The sum of the rarities' numbers.
		int32_t rarity_unacquired = 0;
		int32_t total() const { return num_acquired + num_unacquired; }
	};
	static SpeciesCount get_num_animal_types();
	// True while the collection is behind what the player's level expects; eggs then hatch new species.
	static bool is_forced_unaquired();
	// Returns the next of a new player's first species within the range, or Invalid when none is left.
	static AnimalType get_next_initial_animal_type(Rarity rarity_min, Rarity rarity_max);

	// The treats that a duplicate pays.
	static double get_currency_treat_amount(Rarity rarity);
	static double get_currency_treat_amount(const Ptr<AnimalDefinition>& definition);
	static double get_currency_treat_amount(const Ptr<Animal>& animal);
	// What a grant pays in place of a species that the player owns already: the treats of a duplicate.
	// Returns an invalid delta if the species is not owned.
	static CurrencyDelta get_duplicate_pay(const Ptr<AnimalDefinition>& definition, CurrencySource source);

	// ---- Species
	static int32_t NumDefinitions() { return int32_t(get_definitions().size()); }
	static const Definitions& get_definitions();
	static Definitions get_definitions(const DefinitionTest& test);
	static Definitions get_definitions(AnimalCategory animal_category);
	static Definitions get_definitions(const AnimalTypes& animal_types);
	static Definitions get_definitions(HabitatType habitat_type);
	static Definitions get_definitions(LineageType lineage_type);
	static Ptr<AnimalDefinition> get_definition(AnimalType animal_type);
	static Ptr<AnimalDefinition> get_definition(const DefinitionTest& test);
	static Ptr<AnimalDefinition> get_definition_random(const DefinitionTest& test); // By weight.
	static Ptr<AnimalCategoryDefinition> get_definition(AnimalCategory animal_category);
	static AnimalTypes get_animal_types(AnimalCategory animal_category);
	static Rarity get_rarity(AnimalType animal_type);
	// Returns true if a species of that rarity lives in an acquired habitat.
	static bool is_any_unlocked(Rarity rarity);

	// ---- Hybrids and their parents, the base species
	static Ptr<AnimalDefinition> get_definition_hybrid(AnimalType a, AnimalType b);
	static Ptr<AnimalDefinition> get_definition_hybrid(const Ptr<AnimalDefinition>& a,
	                                                   const Ptr<AnimalDefinition>& b);
	// These two take the first and the last entry as the parents.
	static Ptr<AnimalDefinition> get_definition_hybrid(const AnimalTypes& parents);
	static Ptr<AnimalDefinition> get_definition_hybrid(const Definitions& parents);
	static Definitions get_definitions_hybrid(AnimalType parent);
	static Definitions get_definitions_hybrid(const AnimalTypes& parents); // The hybrids of all pairs.
	static Definitions get_definitions_base();                             // The owned ones.
	static Definitions get_definitions_base(AnimalType hybrid);
	// Returns the species of acquired habitats that form a hybrid with the given one.
	static Definitions get_definitions_base_compatible(AnimalType animal_type);
	static AnimalTypes get_animal_types_base(bool is_acquired);

	// ---- Evolution. It unlocks when the player first gains treats.
	static bool IsEvolutionUnlocked();
	static void set_IsEvolutionUnlocked(bool is_unlocked);
	static bool is_able_to_evolve(const Ptr<Animal>& animal);
	static bool is_able_to_evolve(const Ptr<Animal>& animal, std::string& error_message);
	static Ptr<AnimalDefinition> get_definition_evolve(const Ptr<Animal>& animal);
	static Ptr<AnimalDefinition> get_definition_evolve(AnimalType animal_type);
	static AnimalEvolutionLine get_animal_evolution_line(AnimalType animal_type);
	static Ptr<AnimalEvolutionDefinition> get_definition(AnimalEvolutionLine line);
	static Ptr<AnimalEvolutionDefinition> get_definition_evolution(AnimalType animal_type);
	static AnimalTypes get_animal_types(AnimalEvolutionLine line);

	// ---- Names
	static std::string get_random_display_name(); // One within NAME_LENGTH_LIMIT.
	static std::string generate_random_display_name();

	// ---- Pictures and content bundles
	static std::string get_portrait(AnimalType animal_type);
	static const ResourceID& get_default_portrait(Rarity) { return Data()->m_default_portrait; }
	static const ResourceID& get_default_world_object(Rarity) { return Data()->m_default_world_object; }
	static std::string get_sprite_name(AnimalCategory animal_category);
	static std::string get_sprite_name(AnimalType) { return {}; } // Species have portraits, not icons.
	static AssetBundleType get_asset_bundle_type(AnimalType animal_type);
	static std::vector<AssetBundleType> get_asset_bundle_types(const AnimalTypes& animal_types);
	static std::vector<AssetBundleType> get_asset_bundles(); // Those of the owned animals.
	static bool is_available_on_disk(const Ptr<AnimalDefinition>& definition);
	static bool is_available_on_disk(AnimalType animal_type);
	static bool is_available_on_disk(const Ptr<Animal>& animal);
	static bool is_available_on_disk(const AnimalTypes& animal_types); // False for an empty list.

private:
	static void add_listeners();
	static void setup_definitions();
	static void setup_evolution();

	ResourceID m_default_portrait;
	ResourceID m_default_world_object;
	Definitions m_definitions;
	std::vector<Ptr<AnimalCategoryDefinition>> m_definitions_animal_category;
	std::vector<Ptr<AnimalEvolutionDefinition>> m_definitions_animal_evolution;
	std::vector<Ptr<AnimalNameDefinition>> m_definitions_animal_name;

	static inline std::vector<std::string> s_initial_names;
	static inline std::vector<std::string> s_initial_types; // Names of species or of rarities.
};

} // namespace game
