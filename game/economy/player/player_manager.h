// The player's level and the limits, rewards and features that depend on it.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/economy/player/player_level_definition.h"
#include "game/enums/system_type.h"
#include "game/util/ptr.h"

#include <string_view>
#include <vector>

namespace game {

class Candy;
class RewardBundle;
enum class RewardSource : int32_t;

// Experience is the wallet's XP currency. When it reaches a higher level than the claimed one, a level-up is
// pending; every limit follows the claimed level until the level-up screen calls update_level().
class PlayerManager : public ManagerSingleton<PlayerManager> {
	COMPONENT(PlayerManager, ManagerSingleton<PlayerManager>)
	FIELDS(m_definitions, m_feed_goals_initial)

	using Definitions = std::vector<Ptr<PlayerLevelDefinition>>;

	static constexpr const char* SAVE_KEY_LEVEL = "PlayerManager::Level";
	static constexpr const char* SAVE_KEY_INDEX_FEED_GOALS_INITIAL = "PlayerManager::IndexFeedGoalsInitial";
	static constexpr const char* DEFAULT_USER_NAME = "Player";
	static constexpr const char* DEFAULT_USER_PREFIX = "Player#";

	static void setup();
	static void refresh(); // Also gives the board the sockets of the levels below the current one.

	// ---- The claimed level
	static int32_t Level();
	static void set_Level(int32_t level); // Only ever raises it; grants nothing and raises no event.
	static int32_t MaxLevel();
	static bool IsMaxLevel() { return Level() >= MaxLevel(); }
	static bool IsPendingLevelUp() { return s_is_pending_level_up; }
	// Claims all levels reached and grants their rewards. Returns null if there is nothing to claim.
	static Ptr<RewardBundle> update_level();
	static Ptr<RewardBundle> get_rewards_next(); // A preview, which cannot be claimed.
	static Ptr<RewardBundle> create_rewards(int32_t level_previous, int32_t level_new, RewardSource source);

	static inline engine::Event<int32_t /*claimed*/, int32_t /*reached*/> on_player_level_pending_event;
	static inline engine::Event<int32_t /*previous*/, int32_t> on_player_level_changed_event;

	// ---- Experience. The forms without an amount use the balance.
	static int32_t get_level_from_xp();
	static int32_t get_level_from_xp(double xp);
	static double get_xp_requirement(int32_t level); // 0 outside the table
	static double get_xp_requirement_current() { return get_xp_requirement(Level()); }
	static double get_xp_requirement_next() { return get_xp_requirement(Level() + 1); }
	static double get_xp_needed(); // Negative while a level-up is pending, and at the top level.
	// Return the experience gained within the level reached, which needs `span`. Both are 0 at the top level.
	static double get_xp_progress(int32_t& level, double& span);
	static double get_xp_progress(double xp, int32_t& level, double& span);

	// ---- The values of a level. A level outside the table uses the nearest row.
	static const Definitions& get_definitions();
	static int32_t get_candy_level_min();
	static int32_t get_candy_level_max(int32_t level = Level());
	static int32_t get_merge_level_max();
	static int32_t get_theoretical_acquired_animal_types(int32_t level = Level());
	static int32_t get_theoretical_acquired_animal_rarity(int32_t level = Level());
	static double get_theoretical_profit_per_second(int32_t level = Level());

	// ---- Feeding
	static int32_t get_feed_goal(); // Draws the candy level that an animal asks for next.
	static double get_feed_boost_coefficient(int32_t level = Level());
	static int32_t get_feed_boost_seconds(const Ptr<Candy>& candy); // 0 for null
	static int32_t get_feed_boost_seconds(int32_t candy_level);

	// ---- Features that a level unlocks
	static std::vector<SystemType> get_system_types(int32_t level_previous, int32_t level_new);
	static int32_t get_level_requirement(SystemType system_type); // -1 for a system that is not listed

	static bool is_valid_user_name(std::string_view name);

private:
	static void add_listeners();
	static void apply_remote_values();
	static void build_systems();
	static void on_currency_xp_changed_listener();

	static inline bool s_is_pending_level_up = false;

	Definitions m_definitions;                 // Indexed by level; no player holds level 0.
	std::vector<int32_t> m_feed_goals_initial; // The candy levels that the first animal asks for, in order.
};

} // namespace game
