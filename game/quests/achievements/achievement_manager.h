// Tracks the player's achievements, in the game and on the platform's service.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/quests/achievements/achievement_definition.h"

#include <string>
#include <vector>

namespace game {

class Achievement;

// Polls two lists. Local achievements have tiers that pay premium currency. Social ones mirror a goal in the
// platform's registry, where one more completes when all of them are reached. The game has none of either.
class AchievementManager : public ManagerSingleton<AchievementManager> {
	COMPONENT(AchievementManager, ManagerSingleton<AchievementManager>)
	FIELDS(m_definitions)

	struct AchievementSocial {
		std::string Id; // in the platform's registry
		game::StatisticType StatisticType = game::StatisticType::Invalid;
		game::LineageType LineageType = game::LineageType::Invalid;
		double GoalValue = 0;
	};

	static constexpr const char* ACHIEVEMENT_MASTER_OF_THE_UNIVERSE = "Master of the Universe";
	static constexpr float POLL_RATE_LOCAL = 2;    // seconds
	static constexpr float POLL_RATE_SOCIAL = 120; // seconds
	static inline std::vector<AchievementSocial> ACHIEVEMENTS_SOCIAL;

	static void setup();
	static void setup_definitions() {}
	static void localize_strings();

	// ---- Local achievements
	static const std::vector<Ptr<Achievement>>& Achievements() { return s_achievements; }
	// Replaces them with one achievement for each definition.
	static void install(const std::vector<Ptr<AchievementDefinition>>& definitions);
	static Ptr<Achievement> get_first_ready(); // null if no reward is waiting
	static int32_t get_num_ready();            // achievements with a reward waiting
	static void check_achievements();
	static int32_t NumUnclaimedAchievements() { return s_num_unclaimed_achievements; } // at the last check
	static void set_NumUnclaimedAchievements(int32_t count) { s_num_unclaimed_achievements = count; }

	// ---- Social achievements
	static void init_social_achievements(); // registers them, once a run
	// The first check also reports again what the registry already holds as completed.
	static void check_achievements_social(bool is_first_check);

private:
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }
	static engine::Routine poll_local();
	static engine::Routine poll_social();
	static void on_achievement_claimed_listener();

	static inline std::vector<Ptr<Achievement>> s_achievements;
	static inline std::vector<Ptr<AchievementDefinition>> s_definitions;
	static inline int32_t s_num_unclaimed_achievements = 0;
	static inline bool s_social_achievments_added = false;
	static inline engine::RoutineSlot s_coroutine_poll_local;
	static inline engine::RoutineSlot s_coroutine_poll_social;

	std::vector<Ptr<AchievementDefinition>> m_definitions; // setup() does not install them
};

} // namespace game
