// The habitat points that pay for the next habitat.
#include "game/animals/habitats/habitat_manager.h"

#include "framework/runtime/collections/list_extensions.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/base/timed_effect.h"
#include "game/board/candy_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/quests/objectives/objective_definition.h"
#include "game/shop/products/candies/product_candy.h"

#include <cmath>

namespace game {

// Turns soft currency earned from animals into the price of the next habitat. Once the furthest
// habitat is complete, an objective is created whose goal comes from the egg track; feeding and
// candy sales then add points, and acquiring the habitat wipes both points and objective so that
// the cycle can start over. The goal is saved apart from the objective, so a rebuilt objective
// keeps the price first set. The timed multipliers at the end stand alone: they live in memory,
// one list per currency.
static Saved<double> s_active_objective_goal{"HabitatManager::ActiveObjectiveGoal", 0, {.min = 0}};
static std::map<CurrencyType, std::vector<Ptr<TimedEffect>>> s_timed_effects;
static engine::RoutineSlot s_wait_to_set_active_objective;

static HabitatType next_habitat()
{
	return LineageManager::get_habitat_type_next(HabitatManager::FurthestAcquired());
}

double HabitatManager::ActiveObjectiveGoal() { return s_active_objective_goal; }

// A new animal is not listed yet when its event is raised, so completeness is tested a frame later.
void HabitatManager::wait_to_set_active_objective()
{
	wait_to_call(&set_active_objective, s_wait_to_set_active_objective);
}

// A habitat costs as much as the current step of the egg track.
static void set_active_objective_goal()
{
	// A step that runs from 200 to 500 gives a goal of 300. Without a current step the goal stays
	// as it was, and set_active_objective gives up while it is 0.
	if (const Ptr<ObjectiveDefinition> egg_step = EggManager::ActiveObjective())
		s_active_objective_goal = egg_step->Goal() - egg_step->Prerequisite();
}

void HabitatManager::set_active_objective()
{
	if (s_active_objective || get_progress_percent(FurthestAcquired()) < 1) return;
	if (next_habitat() == HabitatType::Invalid || is_acquired(next_habitat())) return;
	// A saved goal above 0 is reused, even if the egg track has moved on since; clear_objective
	// sets it to 0 to have it worked out afresh.
	if (ActiveObjectiveGoal() <= 0) set_active_objective_goal();
	if (ActiveObjectiveGoal() <= 0) return;

	const auto objective =
	    std::make_shared<ObjectiveDefinition>(CurrencyType::HabitatPoint, ActiveObjectiveGoal());
	s_active_objective = objective;
	on_habitat_objective_changed_event(objective);
}

void HabitatManager::clear_objective()
{
	// Everything goes, including a surplus: 350 points against a goal of 300 leave 0, not 50.
	CurrencyManager::remove_all(CurrencyType::HabitatPoint, CurrencySource::HabitatPointReset);
	s_active_objective.reset();
	s_active_objective_goal = 0;
	on_habitat_objective_changed_event(nullptr);
}

// ---- Earning

double HabitatManager::get_amount_habitat_points(const Ptr<Candy>& candy)
{
	if (!candy || !s_active_objective) return 0;
	return ProductCandy::calculate_price_amount(CandyManager::get_definition(candy), CurrencyType::Soft, 1);
}

double HabitatManager::get_amount_habitat_points(const CurrencyDelta& delta)
{
	return s_active_objective && delta.IsValid() && delta.IsCurrencySoft() ? delta.Amount() : 0;
}

// Whole points only: the wallet drops fractions that the statistics would keep, and the two must agree.
void HabitatManager::add_habitat_points(double amount, CurrencySource source)
{
	// The fraction is lost at each call, not carried over: 12.7 adds 12, and two calls with 0.6
	// add nothing.
	const double points = std::floor(amount);
	if (points > 0 && source != CurrencySource::Invalid && s_active_objective)
		CurrencyManager::add_amount(CurrencyType::HabitatPoint, points, source);
}

void HabitatManager::on_animal_feed_listener(const Ptr<Animal>&, const Ptr<Candy>& candy)
{
	add_habitat_points(get_amount_habitat_points(candy), CurrencySource::AnimalFeed);
}

void HabitatManager::on_candy_sold_listener(const Ptr<Candy>&, const CurrencyDelta& price)
{
	add_habitat_points(get_amount_habitat_points(price), CurrencySource::CandySold);
}

// ---- Spending

bool HabitatManager::is_acquirable(HabitatType habitat_type)
{
	if (habitat_type == HabitatType::Invalid || habitat_type == HabitatType::ComingSoon) return false;
	if (is_acquired(habitat_type) || is_locked(habitat_type) || !s_active_objective) return false;
	return CurrencyManager::get_amount(CurrencyType::HabitatPoint) >= s_active_objective->Goal();
}

bool HabitatManager::acquire_next_habitat()
{
	// Read once, before the purchase, because the answer depends on FurthestAcquired().
	const HabitatType next = next_habitat();
	if (!is_acquirable(next) || !acquire_habitat(next)) return false;
	// Must come before the new objective is requested, since set_active_objective returns at once
	// while one is active.
	clear_objective();
	wait_to_set_active_objective(); // The new habitat may be complete already, with animals won earlier.
	return true;
}

// ---- Timed multipliers

static void drop_ended(std::vector<Ptr<TimedEffect>>& effects)
{
	// Effects are dereferenced unchecked; add_timed_effect_coefficient keeps null out of the
	// lists.
	std::erase_if(effects, [](const Ptr<TimedEffect>& effect) { return effect->SecondsRemaining() <= 0; });
}

void HabitatManager::add_timed_effect_coefficient(CurrencyType currency_type, const Ptr<TimedEffect>& effect)
{
	if (!effect || effect->SecondsRemaining() <= 0) return;
	drop_ended(s_timed_effects[currency_type]);
	hadrix::ListExtensions::add_unique(s_timed_effects[currency_type], effect);
}

double HabitatManager::get_timed_effect_coefficient(CurrencyType currency_type)
{
	std::vector<Ptr<TimedEffect>>& effects = s_timed_effects[currency_type];
	drop_ended(effects);
	double sum = 0;
	for (const Ptr<TimedEffect>& effect : effects) sum += effect->apply_coefficient(1, Main::CurrentTime());
	// Coefficients are added, not multiplied: 2 and 3 give 5. The floor of 1 covers an empty list,
	// whose sum is 0, and means that effects can't reduce an amount.
	return std::max(1.0, sum);
}

} // namespace game
