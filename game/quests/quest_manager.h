// Creates and tracks the player's quests.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

// Placeholder: creating, saving and completing quests are not implemented.
class QuestManager : public ManagerSingleton<QuestManager> {
	COMPONENT(QuestManager, ManagerSingleton<QuestManager>)
	static void setup() {}
	static void localize_strings() {}
	static void refresh() {}
	static int32_t PlayerLevelRequirement() { return INT32_MAX; } // Placeholder: no level unlocks it.
	static int32_t get_player_level_requirement(int32_t /*slot*/) { return INT32_MAX; }
	static bool is_progress_unseen() { return false; }
	static bool is_reward_available() { return false; }
	static inline engine::Event<> on_quest_activated_event;
};

} // namespace game
