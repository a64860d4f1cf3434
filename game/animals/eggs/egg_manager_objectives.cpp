// The egg track and the egg points that fill it.
#include "game/animals/eggs/egg_manager.h"

#include "game/animals/habitats/habitat_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/products/candies/product_candy.h"

#include <cmath>

namespace game {

static engine::RoutineSlot s_wait_to_set_active_objective;

static bool is_track_running() { return EggManager::ActiveMetaObjective() && EggManager::ActiveObjective(); }

void EggManager::setup_meta_objective()
{
	s_active_meta_objective = std::make_shared<MetaObjective>(Data()->m_meta_objective);
	if (s_active_meta_objective->NumObjectives() > 0) return;
	s_active_meta_objective->destroy();
	s_active_meta_objective.reset();
}

// ---- The active objective

Ptr<ObjectiveDefinition> EggManager::FinalObjective()
{
	const Ptr<MetaObjective>& track = s_active_meta_objective;
	return track && track->NumObjectives() > 0 ? track->Objectives().back() : nullptr;
}

// Searches from `start` on, or from the beginning if that is null. Returns null if all are claimed.
static Ptr<ObjectiveDefinition> find_unclaimed(const MetaObjective& track,
                                               const Ptr<ObjectiveDefinition>& start)
{
	const auto& objectives = track.Objectives();
	for (auto at = start ? std::ranges::find(objectives, start) : objectives.begin(); at != objectives.end();
	     ++at)
		if (*at && !track.is_reward_claimed(*at)) return *at;
	return nullptr;
}

// What was claimed counts as earned: an update may have made the steps longer since they were claimed.
void EggManager::set_active_objective()
{
	const Ptr<ObjectiveDefinition> previous = std::exchange(s_active_objective, nullptr);
	if (!FinalObjective()) return;
	const Ptr<ObjectiveDefinition> unclaimed = find_unclaimed(*s_active_meta_objective, previous);
	s_active_objective = unclaimed ? unclaimed : FinalObjective();
	if (is_reward_claimed(FinalObjective())) reset_final_objective();
	const double missing =
	    s_active_objective->Prerequisite() - CurrencyManager::get_amount(CurrencyType::EggPoint);
	CurrencyManager::add_amount(CurrencyType::EggPoint, missing, CurrencySource::ObjectiveSkipped);
	s_active_reward_bundle = s_active_meta_objective->get_rewards(s_active_objective); // The reset renews it.
	on_egg_objective_changed_event(Ptr<ObjectiveDefinition>(s_active_objective));
}

void EggManager::wait_to_set_active_objective()
{
	wait_to_call(&set_active_objective, s_wait_to_set_active_objective);
}

void EggManager::reset_final_objective()
{
	if (!is_track_running()) return;
	s_active_meta_objective->reset_reward(s_active_objective);
	const double excess =
	    CurrencyManager::get_amount(CurrencyType::EggPoint) - s_active_objective->Prerequisite();
	if (excess > 0)
		CurrencyManager::remove_amount(CurrencyType::EggPoint, excess, CurrencySource::EggPointReset);
}

void EggManager::skip_objective()
{
	if (!is_track_running()) return;
	s_active_meta_objective->skip(s_active_objective);
	set_active_objective();
}

// ---- Rewards

bool EggManager::claim_reward()
{
	if (!s_active_meta_objective || HabitatManager::ActiveObjective()) return false;
	if (!s_active_meta_objective->claim_reward(s_active_objective)) return false;
	wait_to_set_active_objective();
	return true;
}

bool EggManager::is_reward_ready(const Ptr<ObjectiveDefinition>& objective)
{
	return s_active_meta_objective && s_active_meta_objective->is_reward_ready(objective);
}

bool EggManager::is_reward_claimed(const Ptr<ObjectiveDefinition>& objective)
{
	return s_active_meta_objective && s_active_meta_objective->is_reward_claimed(objective);
}

float EggManager::get_progress_percent(const Ptr<ObjectiveDefinition>& objective)
{
	return s_active_meta_objective ? s_active_meta_objective->get_progress_percent(objective) : 0;
}

void EggManager::on_reward_claimed_listener(const Ptr<RewardBase>& reward)
{
	if (dynamic_cast<RewardEgg*>(reward.get())) wait_to_set_active_objective();
}

// ---- Egg points

double EggManager::get_amount_egg_points(const Ptr<Candy>& candy)
{
	if (!candy) return 0;
	const double price =
	    ProductCandy::calculate_price_amount(CandyManager::get_definition(candy), CurrencyType::Soft, 1);
	return get_amount_egg_points(CurrencyDelta(CurrencyType::Soft, price, CurrencySource::ProductCandy));
}

double EggManager::get_amount_egg_points(const CurrencyDelta& delta)
{
	return IsUnlocked() && is_track_running() && delta.IsValid() && delta.IsCurrencySoft() ? delta.Amount()
	                                                                                       : 0;
}

// Whole points only: the wallet drops fractions that the statistics would keep, and the two must agree.
void EggManager::add_egg_points(double amount, CurrencySource source)
{
	const double points = std::floor(amount);
	if (points > 0 && source != CurrencySource::Invalid && is_track_running())
		CurrencyManager::add_amount(CurrencyType::EggPoint, points, source);
}

void EggManager::on_animal_feed_listener(const Ptr<Animal>&, const Ptr<Candy>& candy)
{
	add_egg_points(get_amount_egg_points(candy), CurrencySource::AnimalFeed);
}

void EggManager::on_candy_sold_listener(const Ptr<Candy>&, const CurrencyDelta& price)
{
	add_egg_points(get_amount_egg_points(price), CurrencySource::CandySold);
}

} // namespace game
