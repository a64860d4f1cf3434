// The player's leaderboard scores. They stay on this device: no service receives them.
#pragma once

#include "game/base/listening.h"

#include <array>
#include <cstdint>
#include <map>
#include <string>

namespace game {

// The game does not call setup(), so the scores stay at 0.
class LeaderboardManager : public StaticListening<LeaderboardManager> {
public:
	static constexpr const char* LEADERBOARD_LIFETIME_ANIMALS_ACQUIRED = "Lifetime Animals Acquired";
	static constexpr std::array<const char*, 0> LEADERBOARD_ADAPTERS{}; // ids of the receiving services

	static void setup();
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }
	static void post_scores(); // refreshes the scores if one may have changed
	static const std::map<std::string, int32_t>& Scores() { return s_leaderboards; }

private:
	static void on_animal_acquired_listener() { s_is_dirty = true; }

	static inline std::map<std::string, int32_t> s_leaderboards{{LEADERBOARD_LIFETIME_ANIMALS_ACQUIRED, 0}};
	static inline bool s_is_dirty = false;
};

} // namespace game
