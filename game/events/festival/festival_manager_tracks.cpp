// The tracks of the current festival and their rewards.
#include "game/events/festival/festival_manager.h"

#include "game/app/main.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/festival/festival_definition.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/reward_base.h"
#include "game/util/collection_helper.h"

#include <algorithm>
#include <utility>

namespace game {

static constexpr double DELAY_END_AFTER_LAST_CLAIM = 60; // seconds

void FestivalManager::setup_meta_objectives()
{
	s_meta_objectives.clear();
	if (!s_definition) return;
	for (const Ptr<MetaObjectiveDefinition>& definition : s_definition->MetaObjectives()) {
		auto track = std::make_shared<MetaObjective>(definition);
		if (track->NumObjectives() == 0) std::exchange(track, nullptr)->destroy();
		s_meta_objectives.push_back(std::move(track));
	}
}

void FestivalManager::count_num_rewards_ready()
{
	int32_t count = 0;
	bool is_final_ready = false;
	for (const Ptr<MetaObjective>& track : s_meta_objectives) {
		if (!track) continue;
		count += track->get_num_rewards_ready();
		is_final_ready = is_final_ready || track->IsRewardReady();
	}
	const int32_t previous = std::exchange(s_num_rewards_ready, count);
	if (count != previous) on_num_rewards_ready_changed_event();
	if (count > previous) on_festival_reward_available_event(is_final_ready);
}

void FestivalManager::set_meta_objective_in_progress()
{
	s_active_objective.reset();
	s_active_meta_objective = CollectionHelper::find(s_meta_objectives, [](const Ptr<MetaObjective>& track) {
		return track && !track->IsRewardClaimed();
	});
	if (!s_active_meta_objective) return;
	s_active_objective = CollectionHelper::find(
	    s_active_meta_objective->Objectives(), [](const MetaObjective::Objective& step) {
		    return step && !s_active_meta_objective->is_reward_claimed(step);
	    });
}

// After a night, the festival stays active for a moment before its end wipes the currency.
bool FestivalManager::can_use_currency()
{
	if (!IsActive() || Main::Date() >= s_dates.concluding) return false;
	const double balance = CurrencyManager::get_amount(CurrencyType::Festival);
	return std::ranges::any_of(s_meta_objectives, [=](const Ptr<MetaObjective>& track) {
		return track && std::ranges::any_of(track->Objectives(), [=](const MetaObjective::Objective& step) {
			       return step && step->Goal() > balance;
		       });
	});
}

double FestivalManager::get_currency_festival_required(const Ptr<RewardBundle>& bundle,
                                                       float& objective_index)
{
	objective_index = -1;
	if (!bundle) return 0;
	for (size_t slot = 0; slot < s_meta_objectives.size(); ++slot) {
		const Ptr<MetaObjective>& track = s_meta_objectives[slot];
		if (!track) continue;
		const auto index_of = [=](size_t step) { return float(slot) + float(step) / 10; };
		const std::vector<MetaObjective::Objective>& steps = track->Objectives();
		double sum_of_goals = 0;
		for (size_t step = 0; step < steps.size(); ++step) {
			if (!steps[step]) continue;
			if (track->get_rewards(steps[step]) == bundle) {
				objective_index = index_of(step);
				return steps[step]->Goal();
			}
			sum_of_goals += steps[step]->Goal();
		}
		if (track->Rewards() == bundle) {
			objective_index = index_of(steps.size());
			return sum_of_goals;
		}
	}
	return 0;
}

void FestivalManager::on_currency_festival_changed_listener()
{
	count_num_rewards_ready();
	set_meta_objective_in_progress();
}

// Rewards hold candies of a level that follows the player's.
void FestivalManager::on_player_level_changed_listener()
{
	for (const Ptr<MetaObjective>& track : s_meta_objectives)
		if (track) track->redraw_rewards();
	update_state();
}

void FestivalManager::on_reward_claimed_listener(const Ptr<RewardBase>& reward)
{
	if (!reward || reward->RewardSource() != RewardSource::Festival) return;
	count_num_rewards_ready();
	set_meta_objective_in_progress();
	if (s_feature_state == FeatureState::Concluding && s_num_rewards_ready <= 0)
		wait_to_update_state(DELAY_END_AFTER_LAST_CLAIM);
}

} // namespace game
