// The reward bundle that the player may collect once a day.
#pragma once

#include "game/base/listening.h"
#include "game/enums/tier_type.h"
#include "game/util/ptr.h"

namespace game {

class RewardBundle;

// The tier follows a cycle of seven collections; a missed day does not restart it. A day counts as collected
// when a bundle of the source DailyReward is claimed, which happens on the rewards screen.
class DailyRewardManager : public StaticListening<DailyRewardManager> {
public:
	static constexpr int32_t NUM_DAYS = 7;
	static constexpr const char* SAVE_KEY_NUM_COLLECTED = "DailyRewardManager::NumCollected";
	static constexpr const char* SAVE_KEY_TIME_AVAILABLE = "DailyRewardManager::TimeAvailable";

	static void setup();

	static int32_t PlayerLevelRequirement();
	static bool IsUnlocked();
	static bool IsAvailable();
	static int32_t NumCollected();    // since the game began
	static double TimeAvailable();    // game-clock seconds
	static double SecondsRemaining(); // negative once the time has passed, except for a time cheater

	// The day to collect, from 0; while none is available the day last collected, or -1.
	static int32_t ActiveDay();
	static TierType ActiveTierType() { return get_tier_type(ActiveDay()); }
	static int32_t get_day(int32_t count) { return count % NUM_DAYS; }
	static TierType get_tier_type(int32_t count); // Invalid for a negative day

	// Returns null while no reward is available, or while the previous bundle still waits for the rewards
	// screen.
	static Ptr<RewardBundle> build_rewards();

private:
	static void on_reward_bundle_claimed_listener(const Ptr<RewardBundle>& bundle);
};

} // namespace game
