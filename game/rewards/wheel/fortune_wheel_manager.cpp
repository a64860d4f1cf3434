#include "game/rewards/wheel/fortune_wheel_manager.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/reward_queries.h"
#include "game/save/saved.h"
#include "game/util/collection_helper.h"
#include "game/util/math_helper_quib.h"

namespace game {

using hadrix::ABVariables;

static constexpr double MAX_SECONDS_OUT_OF_SYNC = 86400;

static Saved<int32_t> s_jackpot_cooldown{FortuneWheelManager::SAVE_KEY_JACKPOT_COOLDOWN};
static Saved<int32_t> s_num_videos{FortuneWheelManager::SAVE_KEY_NUM_VIDEOS, 0, {0, 1'000'000}};
static SavedTime s_time_video_reset{FortuneWheelManager::SAVE_KEY_TIME_VIDEO_RESET, by_next_reset};

static bool is_jackpot_index(int32_t index)
{
	return CollectionHelper::contains(FortuneWheelManager::JACKPOT_INDICES, index);
}

void FortuneWheelManager::refresh()
{
	if (s_definitions.empty())
		s_definitions = RewardManager::parse_definitions(ABVariables::FORTUNE_WHEEEL_REWARDS);
}

int32_t FortuneWheelManager::PlayerLevelRequirement()
{
	return ABVariables::FORTUNE_WHEEEL_PLAYER_LEVEL_REQUIREMENT.Value();
}

bool FortuneWheelManager::IsUnlocked()
{
	return PlayerManager::Level() >= PlayerLevelRequirement() ||
	       Statistics::get_num_acquired(CurrencyType::TokenFortuneWheel) > 0;
}

bool FortuneWheelManager::IsAvailable()
{
	return IsUnlocked() && Main::SecondsOutOfSync() < MAX_SECONDS_OUT_OF_SYNC;
}

// ---- The segments

Rewards FortuneWheelManager::create_rewards()
{
	Rewards rewards;
	for (const Ptr<RewardDefinition>& definition : s_definitions)
		rewards.push_back(RewardManager::create_reward(definition, RewardSource::FortuneWheel));
	return rewards;
}

std::string FortuneWheelManager::get_probability_info(bool hide_zero_weights)
{
	return QuibHelper::get_probability_info(s_definitions, hide_zero_weights);
}

bool FortuneWheelManager::is_jackpot(const std::string& unique_id)
{
	const auto has_id = [&](const Ptr<RewardDefinition>& segment) {
		return segment->UniqueID() == unique_id;
	};
	return !unique_id.empty() && is_jackpot_index(CollectionHelper::index_of(s_definitions, has_id));
}

bool FortuneWheelManager::is_jackpot(const Ptr<RewardDefinition>& definition)
{
	return definition && is_jackpot(definition->UniqueID());
}

bool FortuneWheelManager::is_jackpot(const Ptr<RewardBase>& reward)
{
	return reward && is_jackpot(reward->UniqueID());
}

// ---- The draw

// The saved number is bounded so that it can always be decremented and never outlasts the authored cooldown.
int32_t FortuneWheelManager::JackpotCooldown()
{
	const int32_t full = Data()->m_jackpot_cooldown;
	return s_jackpot_cooldown.is_stored() ? std::clamp(s_jackpot_cooldown.get(), -INT32_MAX, full) : full;
}

int32_t FortuneWheelManager::draw_index()
{
	const int32_t num_spent =
	    MathHelperQuib::to_int(Statistics::get_num_spent(CurrencyType::TokenFortuneWheel));
	if (num_spent == ABVariables::FORTUNE_WHEEEL_FIRST_JACKPOT.Value() &&
	    JACKPOT_INDICES[0] < std::ssize(s_definitions))
		return JACKPOT_INDICES[0];

	RewardDefinitions candidates;
	for (int32_t i = 0; i < std::ssize(s_definitions); ++i)
		if (!is_jackpot_index(i) || JackpotCooldown() < 1) candidates.push_back(s_definitions[size_t(i)]);
	const Ptr<RewardDefinition> chosen = WeightedObjectHelper::get_random_weighted_entry(candidates);
	return CollectionHelper::index_of(s_definitions, chosen);
}

Ptr<RewardBase> FortuneWheelManager::create_reward()
{
	s_index_of_reward = draw_index();
	s_is_jackpot = is_jackpot_index(s_index_of_reward);
	if (s_index_of_reward < 0) return nullptr;
	s_jackpot_cooldown = s_is_jackpot ? Data()->m_jackpot_cooldown : JackpotCooldown() - 1;
	return RewardManager::create_reward(s_definitions[size_t(s_index_of_reward)], RewardSource::FortuneWheel);
}

// ---- Videos

int32_t FortuneWheelManager::NumVideosWatched() { return s_num_videos; }
double FortuneWheelManager::TimeVideoReset() { return s_time_video_reset; }

bool FortuneWheelManager::IsIncentAvailable()
{
	if (TimeVideoReset() < Main::CurrentTime()) {
		s_num_videos = 0;
		s_time_video_reset = Main::Midnight();
	}
	return NumVideosWatched() < ABVariables::FORTUNE_WHEEEL_PLAYER_VIDEO_LIMIT.Value() &&
	       IncentivizeManager::is_available(IncentType::Video);
}

Ptr<RewardCurrency> FortuneWheelManager::create_reward(IncentType)
{
	s_num_videos = NumVideosWatched() + 1;
	return std::make_shared<RewardCurrency>(CurrencyType::TokenFortuneWheel, 1,
	                                        RewardSource::VideoFortuneWheel);
}

} // namespace game
