// The segments of the fortune wheel, the draw of a spin, and the daily count of video spins.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/util/ptr.h"

#include <string>
#include <vector>

namespace game {

class RewardBase;
class RewardCurrency;
class RewardDefinition;
enum class IncentType : int32_t;

// A remote variable lists the segments in wheel order. ProductFortuneWheel takes the price, draws and claims;
// ScreenFortuneWheel then turns to IndexOfReward().
class FortuneWheelManager : public ManagerSingleton<FortuneWheelManager> {
	COMPONENT(FortuneWheelManager, ManagerSingleton<FortuneWheelManager>)
	FIELDS(m_jackpot_cooldown)

	static constexpr int32_t JACKPOT_INDICES[] = {0};
	static constexpr const char* SAVE_KEY_JACKPOT_COOLDOWN = "FortuneWheelManager::JackpotCooldown";
	static constexpr const char* SAVE_KEY_NUM_VIDEOS = "FortuneWheelManager::NumVideos";
	static constexpr const char* SAVE_KEY_TIME_VIDEO_RESET = "FortuneWheelManager::TimeVideoReset";

	static void refresh(); // reads the segments, once for each run

	static int32_t PlayerLevelRequirement();
	static bool IsUnlocked(); // by the player's level, or by ever having had a token
	static bool IsAvailable();

	// ---- The segments
	static const std::vector<Ptr<RewardDefinition>>& Definitions() { return s_definitions; }
	static std::vector<Ptr<RewardBase>> create_rewards(); // one for each segment, for display
	static std::string get_probability_info(bool hide_zero_weights);
	static bool is_jackpot(const std::string& unique_id);
	static bool is_jackpot(const Ptr<RewardDefinition>& definition);
	static bool is_jackpot(const Ptr<RewardBase>& reward);

	// ---- The draw. Call it after taking the price: the first jackpot is due at a number of tokens spent.
	static Ptr<RewardBase> create_reward();                      // null if no segment can be drawn
	static int32_t IndexOfReward() { return s_index_of_reward; } // of the last draw; -1 if it failed
	static bool IsJackpot() { return s_is_jackpot; }
	static int32_t JackpotCooldown(); // spins until the jackpot can be drawn at random; falls below 0

	// ---- Videos
	static bool IsIncentAvailable();                      // also starts a new day's count
	static Ptr<RewardCurrency> create_reward(IncentType); // counts a video and returns one token
	static int32_t NumVideosWatched();
	static double TimeVideoReset(); // game-clock seconds

private:
	static int32_t draw_index();

	static inline std::vector<Ptr<RewardDefinition>> s_definitions;
	static inline int32_t s_index_of_reward = -1;
	static inline bool s_is_jackpot = false;

	int32_t m_jackpot_cooldown = 0; // spins
};

} // namespace game
