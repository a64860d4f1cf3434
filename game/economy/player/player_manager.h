// The player's level, and what it allows.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/economy/player/player_level_definition.h"
#include "game/enums/system_type.h"
#include "game/save/saved.h"

namespace game {

class Candy;

class PlayerManager : public ManagerSingleton<PlayerManager> {
	COMPONENT(PlayerManager, ManagerSingleton<PlayerManager>)
	FIELDS(m_definitions)

	static void setup() {}
	static void refresh(); // gives the board the sockets that the player has reached
	static inline engine::Event<int32_t /*previous*/, int32_t> on_player_level_changed_event;
	static inline engine::Event<> on_player_level_pending_event;
	static bool IsPendingLevelUp() { return false; }
	static int32_t get_level_from_xp(double /*xp*/) { return Level(); }
	static int32_t get_level_requirement(SystemType) { return -1; } // -1: none

	static int32_t Level() { return s_level; }
	static void set_Level(int32_t level); // only ever raised
	static int32_t MaxLevel() { return INT32_MAX; }

	static int32_t get_candy_level_min();
	static int32_t get_candy_level_max();
	static int32_t get_merge_level_max();
	// Placeholder: these come from the level table.
	static int32_t get_feed_goal() { return 1; }
	static int32_t get_feed_boost_seconds(const std::shared_ptr<Candy>&) { return 120; }
	static double get_feed_boost_coefficient() { return 2; }
	static int32_t get_theoretical_acquired_animal_types() { return 0; }
	static int32_t get_theoretical_acquired_animal_rarity() { return 0; }

private:
	// Returns the nearest row for a level outside the table, and one that allows little without a table.
	static const PlayerLevelDefinition& get_definition(int32_t level);

	static inline Saved<int32_t> s_level{"PlayerManager::Level", 1, {1, 9'999}};

	std::vector<PlayerLevelDefinition> m_definitions; // by level; the first is nobody's
};

} // namespace game
