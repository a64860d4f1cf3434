#include "framework/runtime/numbers/random_helper.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/candy_source.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/text/list_texts.h"
#include "game/util/weighted_object.h"

#include <cmath>

namespace game {

using hadrix::ABVariables;
using hadrix::CoroutineHelper;

// Weights of the level offsets of random candies, in normal play and in a candy rush.
static std::vector<WeightedInt> s_candy_spawn_level_weights, s_candy_rush_level_weights;

static std::vector<WeightedInt> weigh_deltas(const std::vector<int32_t>& weights)
{
	std::vector<WeightedInt> deltas;
	for (const int32_t weight : weights) deltas.emplace_back(int32_t(deltas.size()), weight);
	return deltas;
}

void CandyManager::build_spawn_weights()
{
	const std::string& weights = ABVariables::CANDY_SPAWN_LEVEL_WEIGHTS;
	s_candy_spawn_level_weights = weigh_deltas(StringHelper::parse_ints(weights));
	if (Data()) s_candy_rush_level_weights = weigh_deltas(Data()->m_candy_rush_level_delta_weights);
}

static bool is_candy_rush() { return LuckyEventManager::is_active(LuckyEventType::CandyRush); }

int32_t CandyManager::PlayerLevelRequirementRandomCandy()
{
	return Data() ? Data()->m_player_level_requirement_random_candy : 0;
}

bool CandyManager::IsRandomCandyUnlocked()
{
	return PlayerManager::Level() >= PlayerLevelRequirementRandomCandy();
}

CandySource CandyManager::ActiveCandySource()
{
	if (LuckyEventManager::IsPaused()) return CandySource::Invalid;
	if (is_candy_rush()) return CandySource::LuckyEventCandyRush;
	return IsRandomCandyUnlocked() ? CandySource::Random : CandySource::Invalid;
}

engine::Routine CandyManager::spawn_routine()
{
	while (true) {
		co_await CoroutineHelper::WAIT_FOR_DECISECOND;
		if (s_is_spawn_ready || QueueManager::IsMaxed()) continue;
		if (const float interval = get_online_interval(); interval > 0) {
			s_is_spawn_ready = true;
			co_await CoroutineHelper::get_yield(interval);
		} else {
			co_await CoroutineHelper::WAIT_FOR_SECONDS_01;
		}
	}
}

float CandyManager::get_online_interval()
{
	if (LuckyEventManager::IsPaused() || !Data()) return -1;
	if (is_candy_rush()) return Data()->m_candy_rush_interval;
	if (!IsRandomCandyUnlocked()) return -1;
	const double perk = std::max(0.0, PerkManager::get_total_value(PerkType::CandySpawnTime));
	// Seconds, rounded down to whole minutes.
	const double played = std::floor(Main::SecondsCurrentSession() / 60) * 60;
	const auto bound = [&](double seconds, double multiplier, double cap) {
		return float(std::min(cap, seconds - perk + played * multiplier));
	};
	return hadrix::RandomHelper::random(
	    bound(ABVariables::CANDY_SPAWN_COOLDOWN_MIN, Data()->m_spawn_cooldown_multiplier_min,
	          ABVariables::CANDY_SPAWN_COOLDOWN_MIN_CAP),
	    bound(ABVariables::CANDY_SPAWN_COOLDOWN_MAX, Data()->m_spawn_cooldown_multiplier_max,
	          ABVariables::CANDY_SPAWN_COOLDOWN_MAX_CAP));
}

int32_t CandyManager::get_random_candy_level()
{
	const bool is_rush = is_candy_rush() && Data();
	auto& weights = is_rush ? s_candy_rush_level_weights : s_candy_spawn_level_weights;
	int32_t level =
	    is_rush ? Data()->m_candy_rush_level_delta_min : int32_t(ABVariables::CANDY_SPAWN_LEVEL_MIN);
	level += PlayerManager::get_candy_level_max();
	if (const WeightedInt* delta = WeightedObjectHelper::get_random_weighted_entry(weights))
		level += delta->Value();
	if (const double perk = PerkManager::get_total_value(PerkType::CandyBoxLevel); perk >= 1)
		level += int32_t(perk);
	return std::max(1, std::min(level, NumCandyDefinitions()));
}

void CandyManager::on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event)
{
	if (lucky_event->LuckyEventType() == LuckyEventType::CandyRush)
		start_coroutine(spawn_routine(), s_coroutine_spawn);
}

void CandyManager::on_queue_candy_changed_listener(const Ptr<QueuedCandy>&, bool is_queued)
{
	if (is_queued) s_is_spawn_ready = false;
}

} // namespace game
