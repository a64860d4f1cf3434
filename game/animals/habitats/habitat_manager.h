// The habitats, the sockets in which their animals stand, and the objective that earns the next habitat.
#pragma once

#include "engine/core/event.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/base/manager_singleton.h"
#include "game/enums/habitat_type.h"
#include "game/util/ptr.h"

#include <string>
#include <vector>

namespace game {

class Animal;
class AnimalDefinition;
class Candy;
class CurrencyDelta;
class ObjectiveDefinition;
class TimedEffect;
enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;
enum class AssetBundleType : int32_t;
enum class CurrencySource : int32_t;
enum class CurrencyType : int32_t;
enum class HabitatCategory : int32_t;
enum class LineageType : int32_t;

// A habitat is locked until the one before it is complete (all its species owned), then unlocked, and
// acquired once the player has earned enough habitat points. The player sees one acquired habitat at a time,
// the active one. A lookup that finds nothing returns null, an empty value, 0 or Invalid.
class HabitatManager : public ManagerSingleton<HabitatManager> {
	COMPONENT(HabitatManager, ManagerSingleton<HabitatManager>)
	FIELDS(m_definitions)

	using Animals = std::vector<Ptr<Animal>>;
	using AnimalTypes = std::vector<AnimalType>;

	static constexpr int32_t NUM_SOCKETS_MIN = 3;
	static constexpr int32_t NUM_SOCKETS_MAX = 6;
	static constexpr bool IS_SOCKET_ACQUIRED_BY_DEFAULT = true;

	static void setup();
	static void refresh();

	// ---- The active habitat
	static HabitatType ActiveHabitatType();
	static const AnimalTypes& ActiveAnimalTypes() { return get_animal_types(ActiveHabitatType()); }
	static std::string ActiveSpriteName() { return get_sprite_name(ActiveHabitatType()); }
	static std::string ActiveSpriteNameSmall() { return get_sprite_name_small(ActiveHabitatType()); }
	static void set_active_habitat(HabitatType habitat_type); // Ignores a habitat that is not acquired.

	// ---- Acquiring
	static HabitatType FurthestAcquired() { return s_furthest_acquired; } // Of the active lineage.
	static HabitatType get_habitat_type_max_acquired(LineageType lineage_type);
	static bool is_acquired(HabitatType habitat_type);
	static bool is_acquired(const Ptr<HabitatDefinition>& definition);
	static bool is_last_acquired(); // whether the player owns all habitats of the active lineage
	static bool is_locked(HabitatType habitat_type);
	static bool is_unlocked(HabitatType habitat_type) { return !is_locked(habitat_type); }
	// A species is unlocked once its habitat is acquired.
	static bool is_unlocked(AnimalType animal_type) { return is_acquired(get_habitat_type(animal_type)); }
	static bool is_unlocked(const Ptr<AnimalDefinition>& definition)
	{
		return is_acquired(get_habitat_type(definition));
	}
	static bool is_locked(AnimalType animal_type) { return !is_unlocked(animal_type); }
	static bool is_locked(const Ptr<AnimalDefinition>& definition)
	{
		return definition && !is_unlocked(definition);
	}
	// Acquires it free of charge; players pay through acquire_next_habitat.
	static bool acquire_habitat(HabitatType habitat_type);

	// ---- Who lives where
	static Ptr<HabitatDefinition> get_definition(HabitatType habitat_type);
	static HabitatType get_habitat_type(AnimalType animal_type);
	static HabitatType get_habitat_type(const Ptr<AnimalDefinition>& definition);
	static HabitatType get_habitat_type(const Ptr<Animal>& animal);
	static const AnimalTypes& get_animal_types(HabitatType habitat_type);
	static AnimalTypes get_animal_types(LineageType lineage_type);
	static Animals get_animals(HabitatType habitat_type); // The owned ones.
	static int32_t get_num_animals(HabitatType habitat_type)
	{
		return int32_t(get_animals(habitat_type).size());
	}
	// Returns the category of each owned animal.
	static std::vector<AnimalCategory> get_animal_categories(HabitatType habitat_type);
	// Returns the owned species, with each hybrid replaced by its two parents.
	static AnimalTypes get_animal_types_base(HabitatType habitat_type);
	static void get_progress(HabitatType habitat_type, int32_t& num_animals, int32_t& num_animal_types);
	static float get_progress_percent(HabitatType habitat_type); // 1 when the habitat is complete.
	static bool is_full(HabitatType habitat_type);
	static bool is_full(const Ptr<HabitatDefinition>& definition);
	static bool is_transition(HabitatType habitat_type) { return habitat_type == HabitatType::PortalToXYZ; }
	static double get_profit_per_second(HabitatType habitat_type);
	static double get_profit_per_second_no_timed_bonus(HabitatType habitat_type);

	// ---- Sockets. The forms that take only an index mean the active habitat.
	static int32_t get_num_sockets(HabitatType habitat_type);
	static int32_t get_num_sockets_acquired(HabitatType habitat_type);
	static int32_t get_num_sockets_empty(HabitatType habitat_type);
	static int32_t get_num_sockets_missing(HabitatType habitat_type);
	static bool is_socket_valid(HabitatType habitat_type, int32_t index);
	static bool is_socket_acquired(HabitatType habitat_type, int32_t index);
	static bool is_socket_locked(HabitatType habitat_type, int32_t index);
	static bool is_socket_unlocked(HabitatType habitat_type, int32_t index)
	{
		return !is_socket_locked(habitat_type, index);
	}
	static bool is_socket_acquirable(HabitatType habitat_type, int32_t index);
	static bool is_socket_available(HabitatType habitat_type, int32_t index); // Acquired and empty.
	static bool is_socket_acquirable(HabitatType habitat_type);               // True if any socket is.
	static bool is_socket_available(HabitatType habitat_type)
	{
		return get_num_sockets_empty(habitat_type) > 0;
	}
	static bool is_socket_valid(int32_t index) { return is_socket_valid(ActiveHabitatType(), index); }
	static bool is_socket_acquired(int32_t index) { return is_socket_acquired(ActiveHabitatType(), index); }
	static bool is_socket_locked(int32_t index) { return is_socket_locked(ActiveHabitatType(), index); }
	static bool is_socket_unlocked(int32_t index) { return !is_socket_locked(index); }
	static bool is_socket_acquirable(int32_t index)
	{
		return is_socket_acquirable(ActiveHabitatType(), index);
	}
	static bool is_socket_available(int32_t index) { return is_socket_available(ActiveHabitatType(), index); }
	static Ptr<Animal> get_animal(HabitatType habitat_type, int32_t index);
	static Ptr<Animal> get_animal(int32_t index) { return get_animal(ActiveHabitatType(), index); }
	// Returns the key of the socket's saved flag; empty for an index that no habitat can have.
	static std::string get_save_key(HabitatType habitat_type, int32_t index);

	struct Socket {
		HabitatType habitat_type = HabitatType::Invalid;
		int32_t index = -1;
	};
	static int32_t get_empty_socket(HabitatType habitat_type); // -1 if there is none.
	// Return the first empty socket of the given habitats, or of all habitats.
	static Socket get_empty_socket(const std::vector<HabitatType>& habitat_types);
	static Socket get_empty_socket();

	static bool acquire_socket(HabitatType habitat_type, int32_t index);
	static bool acquire_socket(int32_t index) { return acquire_socket(ActiveHabitatType(), index); }
	static bool assign_socket(const Ptr<Animal>& animal); // The first empty one of its habitat.
	static bool assign_socket(const Ptr<Animal>& animal, int32_t index);
	static void swap_socket(Ptr<Animal> a, Ptr<Animal> b);

	// ---- The objective. It is active from when the furthest habitat is complete until the next is acquired;
	// meanwhile feeding and selling earn the candy's price in habitat points.
	static const Ptr<ObjectiveDefinition>& ActiveObjective() { return s_active_objective; }
	static double ActiveObjectiveGoal(); // 0 while it is not determined.
	static void set_active_objective();  // Does nothing unless one is due.
	static double get_amount_habitat_points(const Ptr<Candy>& candy);
	static double get_amount_habitat_points(const CurrencyDelta& delta);
	static void add_habitat_points(double amount, CurrencySource source);
	static bool is_acquirable(HabitatType habitat_type);
	static bool acquire_next_habitat(); // Takes all habitat points, also those above the goal.
	static void clear_objective();

	// ---- Timed multipliers of a currency
	static void add_timed_effect_coefficient(CurrencyType currency_type, const Ptr<TimedEffect>& effect);
	static double get_timed_effect_coefficient(CurrencyType currency_type); // 1 while none runs.

	// ---- Pictures and content bundles
	static std::string get_sprite_name(HabitatType habitat_type);
	static std::string get_sprite_name_small(HabitatType habitat_type);
	static std::string get_sprite_name(HabitatCategory) { return {}; } // Categories have no icons.
	static std::vector<AssetBundleType> get_asset_bundle_types(HabitatType habitat_type);
	static bool is_available_on_disk(HabitatType habitat_type);
	static void check_asset_bundles();
	static bool IsWaitingForAssetBundle() { return s_is_waiting_for_asset_bundle; }

	// ---- Events
	static inline engine::Event<HabitatType> on_habitat_acquired_event;
	static inline engine::Event<HabitatType /*previous*/, HabitatType> on_habitat_changed_event;
	static inline engine::Event<HabitatType, int32_t /*index*/> on_habitat_socket_acquired_event;
	static inline engine::Event<const Ptr<Animal>&, const Ptr<Animal>&> on_habitat_socket_swap_event;
	// The objective is null when it was cleared.
	static inline engine::Event<const Ptr<ObjectiveDefinition>&> on_habitat_objective_changed_event;

private:
	static void add_listeners();
	static void on_animal_acquired_listener(const Ptr<Animal>& animal);
	static void on_animal_feed_listener(const Ptr<Animal>& animal, const Ptr<Candy>& candy);
	static void on_candy_sold_listener(const Ptr<Candy>& candy, const CurrencyDelta& price);
	static void wait_to_set_active_objective();
	static void save_socket_acquired(HabitatType habitat_type, int32_t index);
	static void house_animals(HabitatType habitat_type);

	std::vector<Ptr<HabitatDefinition>> m_definitions;

	static inline HabitatType s_furthest_acquired = HabitatType::Invalid;
	static inline Ptr<ObjectiveDefinition> s_active_objective;
	static inline bool s_is_waiting_for_asset_bundle = false;
};

} // namespace game
