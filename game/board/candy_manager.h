// Candy definitions, all existing candies and candy boxes, and the spawn timer.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/board/candy_definition.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

#include <memory>
#include <vector>

namespace game {

class Candy;
class CandyBox;
class CurrencyDelta;
class LuckyEvent;
class QueuedCandy;
struct CandyChangeData;
enum class CandyBoxType : int32_t;
enum class CandySource : int32_t;

// Owns and saves every candy and candy box; BoardManager assigns their sockets. The range of available candy
// levels follows the player's level.
class CandyManager : public ManagerSingleton<CandyManager> {
	COMPONENT(CandyManager, ManagerSingleton<CandyManager>)
	FIELDS(m_definitions, m_coefficient_candy_sell, m_player_level_requirement_random_candy,
	       m_candy_rush_interval, m_candy_rush_level_delta_min, m_candy_rush_level_delta_weights,
	       m_spawn_cooldown_multiplier_min, m_spawn_cooldown_multiplier_max)

	static void setup();
	static void refresh(); // also runs when the player's level changes

	// ---- Definitions. Levels start at 1.
	static int32_t NumCandyDefinitions();
	static Ptr<CandyDefinition> get_definition(int32_t level); // null if the level does not exist
	static Ptr<CandyDefinition> get_definition(const Ptr<Candy>& candy);
	static Ptr<CandyDefinition> get_definition_clamped(int32_t level);
	static std::vector<Ptr<CandyDefinition>> get_definitions(int32_t min, int32_t max);
	static Ptr<CandyDefinition> get_definition_random(CandyType type); // in the player's range
	static const Ptr<CandyDefinition>& DefinitionMin() { return s_definition_min; }
	static const Ptr<CandyDefinition>& DefinitionMax() { return s_definition_max; }
	static const Ptr<CandyDefinition>& DefinitionQuickBuy() { return s_definition_quick_buy; }

	static int32_t QuickBuy() { return s_quick_buy; } // candy level of the quick-buy button
	static void change_quick_buy(int32_t delta);      // stays within the player's range

	static inline engine::Event<> on_candy_definitions_pending_event; // raised before the definitions change
	static inline engine::Event<const CandyChangeData&> on_candy_definitions_changed_event;

	// ---- Candies and boxes. New ones have no socket yet. destroy() takes effect in the next frame.
	static Ptr<Candy> create_candy(int32_t level, CandySource source);
	static Ptr<Candy> create_candy(const Ptr<CandyDefinition>& definition, CandySource source);
	static Ptr<Candy> create_candy(const Ptr<CandyBox>& box); // creates the box's content
	static Ptr<Candy> create_candy_random(CandySource source);
	static Ptr<CandyBox> create_candy_box(const Ptr<CandyDefinition>& definition, CandySource source);
	static Ptr<CandyBox> create_candy_box(const Ptr<CandyDefinition>& definition, CandyBoxType type,
	                                      CandySource source);
	static void destroy(const Ptr<Candy>& candy);
	static void destroy(const Ptr<CandyBox>& box);
	static bool is_valid(const Ptr<Candy>& candy); // false once destruction is pending
	static Ptr<Candy> get_candy_at_socket(int32_t index);
	static Ptr<CandyBox> get_candy_box_at_socket(int32_t index);
	static Ptr<Candy> find_highest_level_candy(int32_t min_level);
	static int32_t NumHexValuesCandy(); // number of save slots ever used
	static int32_t NumHexValuesCandyBox();
	// XP for creating the candy.
	static double get_amount_xp(const Ptr<CandyDefinition>& definition, CandySource source);
	static double get_amount_xp(const Ptr<Candy>& candy);

	static CurrencyDelta sell_candy(const Ptr<Candy>& candy);
	static inline engine::Event<const Ptr<Candy>&, const CurrencyDelta&> on_candy_sold_event;

	// ---- Spawning. A timer sets IsSpawnReady; the board clears it when it places a box.
	static bool IsSpawnReady() { return s_is_spawn_ready; }
	static void set_IsSpawnReady(bool is_ready) { s_is_spawn_ready = is_ready; }
	static bool IsRandomCandyUnlocked();
	static int32_t PlayerLevelRequirementRandomCandy();
	static CandySource ActiveCandySource(); // source given to boxes spawned now
	static float get_online_interval();     // seconds between spawns; 0 or less disables spawning
	static int32_t get_random_candy_level();

private:
	static void add_listeners();
	static void destroy_pending();
	static void assign_definitions();
	static void assign_definitions(Ptr<CandyDefinition> min, Ptr<CandyDefinition> max,
	                               Ptr<CandyDefinition> quick_buy);
	static void build_spawn_weights();
	static engine::Routine spawn_routine();
	static void on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event);
	static void on_player_level_changed_listener(int32_t previous, int32_t level);
	static void on_queue_candy_changed_listener(const Ptr<QueuedCandy>& candy, bool is_queued);

	static inline Ptr<CandyDefinition> s_definition_min;
	static inline Ptr<CandyDefinition> s_definition_max;
	static inline Ptr<CandyDefinition> s_definition_quick_buy;
	static inline Saved<int32_t> s_quick_buy{"CandyManager::QuickBuy", 1};
	static inline bool s_is_spawn_ready = false;
	static inline engine::RoutineSlot s_coroutine_spawn;
	static inline engine::RoutineSlot s_wait_to_destroy;

	std::vector<Ptr<CandyDefinition>> m_definitions; // level 1 first
	double m_coefficient_candy_sell = 0;             // sale value as a fraction of the price
	int32_t m_player_level_requirement_random_candy = 0;
	float m_candy_rush_interval = 0; // seconds
	int32_t m_candy_rush_level_delta_min = 0;
	std::vector<int32_t> m_candy_rush_level_delta_weights; // indexed by level delta
	double m_spawn_cooldown_multiplier_min = 0; // added to the lower bound per second of the session
	double m_spawn_cooldown_multiplier_max = 0; // added to the upper bound per second of the session
};

} // namespace game
