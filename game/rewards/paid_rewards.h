// Keeps rewards that the player has paid for from being lost before they are presented.
#pragma once

#include "engine/core/function.h"
#include "game/util/ptr.h"

#include <cstdint>
#include <vector>

namespace game {

class LuckyEvent;
class RewardBase;
class RewardBundle;
enum class RewardSource : int32_t;

// Rewards and lucky events are never saved, and their screen or popup claims them some seconds after the
// price was taken or the video was watched. Main therefore claims all held ones before it writes a save; the
// screen or popup then grants nothing more. Queueing or showing a reward holds it; a product holds its bundle
// as soon as it has drawn it, and a lucky event as soon as it has boosted it.
class PaidRewards {
public:
	static bool is_paid(RewardSource source); // with currency or a video

	// These ignore null, claimed and unpaid rewards.
	static void hold(const Ptr<RewardBundle>& bundle);
	static void hold(const Ptr<RewardBase>& reward);
	static void claim(const Ptr<RewardBundle>& bundle);
	static void claim(const Ptr<RewardBase>& reward);

	static void hold(const Ptr<LuckyEvent>& lucky_event); // call when the player has paid for its boost
	static void claim_all();

private:
	static inline std::vector<std::function<void()>> s_claims;
};

} // namespace game
