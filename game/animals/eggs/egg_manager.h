// The player's eggs and egg boxes, the track of objectives that earns them, and the draw of what hatches.
#pragma once

#include "engine/core/event.h"
#include "game/animals/eggs/egg_definition.h"
#include "game/base/manager_singleton.h"
#include "game/quests/objectives/meta_objective_definition.h"
#include "game/util/ptr.h"

#include <vector>

namespace game {

class Animal;
class AnimalTypeWeight;
class Candy;
class CurrencyDelta;
class Egg;
class EggBox;
class MetaObjective;
class RewardBase;
class RewardBundle;
enum class AnimalType : int32_t;
enum class AssetBundleType : int32_t;
enum class CurrencySource : int32_t;
enum class EggSource : int32_t;

// Keeps every egg and egg box in the save; BoardManager gives them their sockets. A lookup or a factory that
// finds nothing returns null, an empty value or Invalid.
class EggManager : public ManagerSingleton<EggManager> {
	COMPONENT(EggManager, ManagerSingleton<EggManager>)
	FIELDS(m_definitions, m_meta_objective)

	using Candidates = std::vector<AnimalTypeWeight>;

	static void setup();
	static void refresh();
	static bool IsUnlocked(); // Until then feeding and selling earn no egg points.
	static int32_t PlayerLevelRequirement();

	// ---- Definitions
	static const std::vector<Ptr<EggDefinition>>& get_definitions();
	// Returns the first of the type. The category Invalid matches every category.
	static Ptr<EggDefinition> get_definition(EggType type, AnimalCategory category);
	static Ptr<EggDefinition> get_definition(const Ptr<Egg>& egg); // Ignores the egg's category.
	// Random draws one; Hybrid gives the hybrid egg if one has been earned; other sources give null.
	static Ptr<EggDefinition> get_definition(EggSource source);
	static Ptr<EggDefinition> get_definition_hybrid();
	static Ptr<EggDefinition> get_definition_random(AnimalCategory category);
	static std::string get_display_name(EggType type, AnimalCategory category);
	static std::string get_sprite_name(EggType type, AnimalCategory category);

	// ---- Creating. A new object has no socket; an egg that gets none is queued by the next refresh().
	static Ptr<Egg> create_egg(const Ptr<EggDefinition>& definition, EggSource source);
	static Ptr<Egg> create_egg(EggType type, EggSource source);
	static Ptr<Egg> create_egg(const Ptr<EggBox>& box); // The egg inside the box.
	static Ptr<Egg> create_egg_random(EggSource source);
	static Ptr<EggBox> create_egg_box(const Ptr<EggDefinition>& definition, EggSource source);
	static Ptr<EggBox> create_egg_box(EggSource source); // Of a random definition.

	// ---- Destroying takes effect in the next frame, or before an earlier save.
	static void destroy(const Ptr<Egg>& egg);
	static void destroy(const Ptr<EggBox>& box);

	// ---- Lookups
	static int32_t NumEggs();
	static int32_t NumHexValuesEgg(); // The number of save slots, free ones included.
	static int32_t NumHexValuesEggBox();
	static std::vector<Ptr<Egg>> get_eggs(); // By save slot; a free slot holds null.
	static Ptr<Egg> get_egg(const std::string& hex);
	static Ptr<Egg> get_egg_at_socket(int32_t index);
	static Ptr<EggBox> get_egg_box_at_socket(int32_t index);

	// ---- Incubation
	static Ptr<Egg> get_egg_next_to_hatch(); // The first ready egg, else the one that is ready soonest.
	static Ptr<Egg> get_egg_incubating();
	static bool is_any_egg_incubating() { return bool(get_egg_incubating()); }
	static void wait_for_egg_ready_to_hatch(); // Raises the event now, or when the next egg is ready.
	static inline engine::Event<const Ptr<Egg>&> on_egg_ready_to_hatch_event;

	// ---- Videos that shorten an incubation
	static bool IsIncentUnlocked();
	static bool IsIncentAvailable();
	static bool is_incent_available(std::string& message);
	static int32_t PlayerLevelRequirementVideo();
	static int32_t NumVideosWatched(); // Today.
	static void set_NumVideosWatched(int32_t count);
	static double TimeVideoReset();
	static void set_TimeVideoReset(double time);
	static void refresh_time_video_reset();

	// ---- What hatches. A basic egg draws from the furthest acquired habitat, a hybrid egg from the hybrids
	// of all acquired habitats. Once the player owns all of these, both bring a species that is missing
	// elsewhere, such as one that evolved.
	static AnimalType get_animal_type_to_hatch(const Ptr<Egg>& egg);
	static Candidates get_candidates(const Ptr<Egg>& egg);
	static Candidates get_candidates(const Ptr<EggDefinition>& definition); // Uses the active habitat.
	static std::vector<AnimalType> get_candidate_animal_types(const Ptr<Egg>& egg);
	// False while no species suits the egg, as when the furthest habitat is empty and the egg is a rare one.
	// An egg that only waits for a content bundle can hatch.
	static bool can_hatch(const Ptr<Egg>& egg);
	static bool can_hatch(const Ptr<EggBox>& box);

	// ---- Hybrid eggs are earned by hatching; ToastEggHybrid puts their box on the board.
	static int32_t PlayerLevelRequirementHybrid();
	static bool IsHybridUnlocked();
	static void set_IsHybridUnlocked(bool is_unlocked);
	static bool IsHybridReady(); // One has been earned, and its box is not on the board yet.
	static void set_IsHybridReady(bool is_ready);
	// Returns current / requirement, the hatches towards the next hybrid egg. It is 0 when the last hatch
	// earned one. The offset is added to the number of hatches.
	static float get_egg_hybrid_progress(int32_t& current, int32_t& requirement, int32_t offset = 0);
	static float get_egg_hybrid_progress_percent();
	static void evaluate_hybrid_requirements();

	// ---- The egg track: egg points fill one objective after the other, and the last one repeats.
	static const Ptr<MetaObjective>& ActiveMetaObjective() { return s_active_meta_objective; }
	static const Ptr<ObjectiveDefinition>& ActiveObjective() { return s_active_objective; }
	static const Ptr<RewardBundle>& ActiveRewardBundle() { return s_active_reward_bundle; }
	static void set_ActiveMetaObjective(Ptr<MetaObjective> track)
	{
		s_active_meta_objective = std::move(track);
	}
	static void set_ActiveObjective(Ptr<ObjectiveDefinition> objective)
	{
		s_active_objective = std::move(objective);
	}
	static void set_ActiveRewardBundle(Ptr<RewardBundle> bundle)
	{
		s_active_reward_bundle = std::move(bundle);
	}
	static Ptr<ObjectiveDefinition> FinalObjective();
	static void set_active_objective(); // Moves on to the first objective that is not claimed.
	static void wait_to_set_active_objective();
	static bool claim_reward(); // Refuses while the player collects points for a habitat.
	static bool is_reward_ready(const Ptr<ObjectiveDefinition>& objective);
	static bool is_reward_claimed(const Ptr<ObjectiveDefinition>& objective);
	static float get_progress_percent(const Ptr<ObjectiveDefinition>& objective);
	static void skip_objective(); // Completes the active objective without paying its reward.
	static void reset_final_objective();
	static inline engine::Event<const Ptr<ObjectiveDefinition>&> on_egg_objective_changed_event;

	// ---- Egg points. A fed candy earns its price, a sold one what it sold for.
	static double get_amount_egg_points(const Ptr<Candy>& candy);
	static double get_amount_egg_points(const CurrencyDelta& delta);
	static void add_egg_points(double amount, CurrencySource source); // Rounds down.

	// ---- Content bundles. An egg waits if all animals that it could hatch are in bundles not on disk.
	static void check_asset_bundles();
	static bool IsWaitingForAssetBundle() { return s_is_waiting_for_asset_bundle; }
	static bool is_waiting_for_asset_bundle(const Ptr<Egg>& egg);
	static bool is_waiting_for_asset_bundle(const Ptr<Egg>& egg, AssetBundleType& bundle);
	static bool is_waiting_for_asset_bundle(const Ptr<EggDefinition>& definition);
	static bool is_waiting_for_asset_bundle(const Ptr<EggDefinition>& definition, AssetBundleType& bundle);

	// Set by developer tools; the rules ignore them.
	static AnimalType DebugAnimalType;
	static Rarity DebugRarity;

private:
	static void add_listeners();
	static void setup_egg_boxes();
	static void setup_hatching();
	static void setup_meta_objective();
	static void enqueue_eggs();
	static void on_animal_feed_listener(const Ptr<Animal>& animal, const Ptr<Candy>& candy);
	static void on_candy_sold_listener(const Ptr<Candy>& candy, const CurrencyDelta& price);
	static void on_egg_hatched_listener(const Ptr<Egg>& egg, const Ptr<Animal>& animal, bool is_duplicate);
	static void on_reward_claimed_listener(const Ptr<RewardBase>& reward);

	std::vector<Ptr<EggDefinition>> m_definitions;
	Ptr<MetaObjectiveDefinition> m_meta_objective;

	static inline Ptr<MetaObjective> s_active_meta_objective;
	static inline Ptr<ObjectiveDefinition> s_active_objective;
	static inline Ptr<RewardBundle> s_active_reward_bundle;
	static inline bool s_is_waiting_for_asset_bundle = false;
};

} // namespace game
