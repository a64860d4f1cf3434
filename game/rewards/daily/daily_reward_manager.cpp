/*
 * Decides when the daily reward can be collected, which tier it has, and builds its bundle. Two
 * saved values carry the state: the number of collections and the time from which the next one is
 * available. build_rewards() only reads them; they advance in the claim listener, so a bundle that
 * is built but never claimed leaves the day open. setup() has to run first, or claims are not
 * counted.
 */
#include "game/rewards/daily/daily_reward_manager.h"

#include "framework/runtime/collections/list_extensions.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/economy/player/player_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/save/saved.h"
#include "game/shop/product_manager.h"
#include "game/text/list_texts.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

using hadrix::ABVariables;

static constexpr int32_t SESSION_REQUIREMENT = 2;
static constexpr double MAX_SECONDS_OUT_OF_SYNC = 86400;

static Saved<int32_t> s_num_collected{DailyRewardManager::SAVE_KEY_NUM_COLLECTED, 0, {0, 1'000'000}};
static SavedTime s_time_available{DailyRewardManager::SAVE_KEY_TIME_AVAILABLE, by_next_reset};
static std::vector<RewardDefinitions> s_initial_rewards; // indexed by the number of earlier collections
// Weak, so that remembering the bundle does not keep it alive; once it is gone, nothing counts as
// waiting.
static std::weak_ptr<RewardBundle> s_last_built;

void DailyRewardManager::setup()
{
	listen<&on_reward_bundle_claimed_listener>(RewardBundle::on_reward_bundle_claimed_event);
}

// ---- The cycle

int32_t DailyRewardManager::PlayerLevelRequirement()
{
	return ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT.Value();
}

bool DailyRewardManager::IsUnlocked()
{
	return Main::Session() >= SESSION_REQUIREMENT && ProductManager::IsShopUnlocked() &&
	       PlayerManager::Level() >= PlayerLevelRequirement();
}

bool DailyRewardManager::IsAvailable()
{
	// The comparison with 0 is strict: SecondsRemaining() never falls below 0 for a time cheater,
	// who therefore gets no reward.
	return IsUnlocked() && SecondsRemaining() < 0 && Main::SecondsOutOfSync() < MAX_SECONDS_OUT_OF_SYNC;
}

int32_t DailyRewardManager::NumCollected() { return s_num_collected; }
double DailyRewardManager::TimeAvailable() { return s_time_available; }

double DailyRewardManager::SecondsRemaining()
{
	if (!Main::IsTimeCheater()) return TimeAvailable() - Main::CurrentTime();
	// The earlier of the two clocks gives the longer wait: with the reward due at 1000, a device
	// time of 1300 and a game time of 900, 100 seconds remain.
	return std::max(0.0, TimeAvailable() - std::min(Main::CurrentTimeDevice(), Main::CurrentTime()));
}

int32_t DailyRewardManager::ActiveDay()
{
	// A claim raises the count, so the day just collected is one less. After seven collections
	// this gives day 6 while waiting and day 0 once the next is available.
	return get_day(IsAvailable() ? NumCollected() : NumCollected() - 1);
}

TierType DailyRewardManager::get_tier_type(int32_t count)
{
	using enum TierType;
	static constexpr TierType TIERS[NUM_DAYS] = {Bronze, Bronze, Bronze, Bronze, Silver, Silver, Gold};
	const int32_t day = get_day(count);
	// The remainder keeps the sign of the count, so -1 stays -1 and must not be used as an index.
	return day < 0 ? Invalid : TIERS[day];
}

void DailyRewardManager::on_reward_bundle_claimed_listener(const Ptr<RewardBundle>& bundle)
{
	if (bundle->RewardSource() != RewardSource::DailyReward) return;
	// A claim made while time still remains is counted too, but does not move the time.
	if (SecondsRemaining() <= 0) s_time_available = Main::Midnight();
	s_num_collected = NumCollected() + 1;
}

// ---- The bundle

// The remote text separates collections by "||", and the definitions of one collection by "|".
static RewardDefinitions get_initial_rewards(int32_t index)
{
	// Parsed on first use and then kept, so a later change of the variable has no effect once the
	// list is filled. "a|b||c" gives a and b for the first collection and c for the second.
	if (s_initial_rewards.empty()) {
		const std::string text = ABVariables::DAILY_REWARD_INITIAL_REWARDS.Value();
		for (const std::string& entry : StringHelper::split_list(text, "||")) {
			RewardDefinitions& definitions = s_initial_rewards.emplace_back();
			for (const std::string& id : StringHelper::split_list(entry))
				definitions.push_back(RewardManager::get_definition(id));
		}
	}
	return hadrix::ListExtensions::value_or_default(s_initial_rewards, index);
}

static bool is_empty(const Ptr<RewardBundle>& bundle) { return !bundle || bundle->NumRewards() == 0; }

Ptr<RewardBundle> DailyRewardManager::build_rewards()
{
	const Ptr<RewardBundle> previous = s_last_built.lock();
	// An unclaimed bundle blocks a new one only while the rewards screen is pending or on the
	// stack; otherwise it could no longer be collected there, and the day would be stuck.
	const bool is_waiting = previous && !previous->IsClaimed() &&
	                        (ScreenRewards::IsPending() || ScreenManager::is_on_stack<ScreenRewards>());
	if (!IsAvailable() || is_waiting) return nullptr;

	const RewardSource source = RewardSource::DailyReward;
	Ptr<RewardBundle> bundle =
	    RewardManager::create_rewards(ActiveTierType(), get_initial_rewards(NumCollected()), source);
	// Collections without usable initial rewards draw at random from the active tier, then from
	// Bronze. The last result is returned even if it is empty.
	if (is_empty(bundle)) bundle = RewardManager::create_rewards_random(ActiveTierType(), source);
	if (is_empty(bundle)) bundle = RewardManager::create_rewards_random(TierType::Bronze, source);
	s_last_built = bundle;
	return bundle;
}

} // namespace game
