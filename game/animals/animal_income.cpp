// How an animal earns, and how feeding boosts that.
#include "game/animals/animal.h"

#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/lucky_event_timed_effect.h"
#include "game/util/time_helper.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr double ONE_YEAR = TimeHelper::SECONDS_IN_YEAR; // Stands in for "never" as a cycle length.
static constexpr int32_t MAX_FEED_GOAL_DRAWS = 100;

static double limited(double value) { return std::min(value, Main::MAX_VALUE); }

// Perks and timed effects only ever raise a value.
static double apply_perk(PerkType type, const Animal& animal, double value)
{
	return value * std::max(1.0, PerkManager::get_total_value(type, animal));
}

static double apply_timed_effect(const TimedEffectBase* timed_effect, double value, double time)
{
	return timed_effect ? std::max(value, timed_effect->apply_coefficient(value, time)) : value;
}

// ---- The cycle

double Animal::TimeMatureNext() const
{
	return TimeOfMaturation() > 0 ? TimeOfMaturation() + m_maturation : Main::CurrentTime() + ONE_YEAR;
}

double Animal::SecondsUntilMature() const { return get_seconds_until_mature(Main::CurrentTime()); }

double Animal::get_seconds_until_mature(double time) const
{
	if (Main::IsTimeCheater()) time = std::min(Main::CurrentTimeDevice(), Main::CurrentTime());
	return std::max(0.0, TimeMatureNext() - time);
}

bool Animal::IsConstant() const
{
	return m_maturation >= MIN_MATURATION && m_maturation <= CONSTANT_THRESHOLD &&
	       SecondsUntilMature() <= CONSTANT_THRESHOLD;
}

bool Animal::IsMaxed() const { return m_profit >= Main::MAX_VALUE && m_maturation <= MIN_MATURATION; }

double Animal::calculate_maturation()
{
	double no_time_bonus = 0;
	return calculate_maturation(Main::CurrentTime(), no_time_bonus);
}

double Animal::calculate_maturation(double time, double& maturation_no_time_bonus)
{
	const double maturation = limited(apply_perk(PerkType::AnimalMaturation, *this, MaturationBase()));
	maturation_no_time_bonus = std::max(MIN_MATURATION, maturation);
	validate_maturation(time);
	return maturation_no_time_bonus;
}

// Restarts a cycle whose start lies in the future, as it does after the device's clock was set back.
void Animal::validate_maturation(double time)
{
	if (!m_time_of_maturation.is_stored()) m_time_of_maturation = time;
	if (get_seconds_until_mature(time) <= m_maturation) return;

	const bool is_penalised =
	    Main::IsTimeCheater() && Main::SecondsOutOfSync() >= TimeHelper::SECONDS_IN_HOURS_01;
	if (!is_penalised) m_time_of_maturation = time;
	m_is_maturation_dirty = true;
}

void Animal::update_maturation(double time, bool is_first_tick)
{
	const double before = m_maturation;
	const double before_no_bonus = m_maturation_no_timed_bonus;
	m_is_maturation_dirty = is_first_tick;
	m_maturation = calculate_maturation(time, m_maturation_no_timed_bonus);
	if (m_maturation == before && m_maturation_no_timed_bonus == before_no_bonus) return;

	update_profit_per_second();
	on_animal_maturation_changed_event(shared_from_this());
}

// ---- The profit

double Animal::calculate_profit() const
{
	double no_time_bonus = 0;
	return calculate_profit(Main::CurrentTime(), /*is_first_tick=*/false, no_time_bonus);
}

double Animal::calculate_profit(double time, bool is_first_tick, double& profit_no_time_bonus) const
{
	double profit = limited(apply_perk(PerkType::AnimalProfit, *this, ProfitBase()));
	profit_no_time_bonus = std::floor(profit);

	if (is_first_tick) profit = apply_perk(PerkType::AnimalProfitOffline, *this, profit);
	profit = apply_lucky_event(LuckyEventManager::ActiveTimedEvent().get(), profit, time);
	profit = apply_timed_effect(ProfitBoostManager::ActiveProfitBoost(), profit, time);
	if (m_feed_boost) profit = apply_timed_effect(&*m_feed_boost, profit, time);
	return limited(std::floor(profit));
}

double Animal::apply_lucky_event(const LuckyEventTimedEffect* timed_effect, double value, double time) const
{
	const bool applies = timed_effect && timed_effect->LineageType() == LineageType() &&
	                     timed_effect->LuckyEventType() == LuckyEventType::AnimalProfit;
	return applies ? apply_timed_effect(timed_effect, value, time) : value;
}

// The first tick leaves the flag set, so that the next one drops the offline perk again.
void Animal::update_profit(double time, bool is_first_tick)
{
	const double before = m_profit;
	const double before_no_bonus = m_profit_no_timed_bonus;
	m_is_profit_dirty = is_first_tick;
	m_profit = calculate_profit(time, is_first_tick, m_profit_no_timed_bonus);
	if (m_profit == before && m_profit_no_timed_bonus == before_no_bonus) return;

	update_profit_per_second();
	on_animal_profit_changed_event(shared_from_this());
}

void Animal::update_profit_per_second()
{
	if (m_maturation <= 0) set_dirty_maturation();
	m_profit_per_second = limited(m_profit / m_maturation);
	m_profit_per_second_no_timed_bonus = limited(m_profit_no_timed_bonus / m_maturation_no_timed_bonus);
	m_is_previous_dirty = true;
}

void Animal::update_profit_and_maturation()
{
	update_profit(Main::CurrentTime(), /*is_first_tick=*/false);
	update_maturation(Main::CurrentTime(), /*is_first_tick=*/false);
}

double Animal::tick(double time, bool is_first_tick)
{
	if (m_seconds_cap <= 0) cache_habitat_lineage();
	if (m_is_maturation_dirty || get_seconds_until_mature(time) > m_maturation)
		update_maturation(time, is_first_tick);
	if (m_is_profit_dirty) update_profit(time, is_first_tick);
	if (m_profit <= 0 || m_maturation <= 0) return 0;

	const double elapsed = std::min(time - TimeMatureNext(), m_seconds_cap);
	if (elapsed < 0) return 0;

	const double earned = (std::floor(elapsed / m_maturation) + 1) * m_profit;
	m_time_of_maturation = time - std::fmod(elapsed, m_maturation);
	on_animal_maturation_event(shared_from_this());
	return earned;
}

void Animal::save_previous_tick()
{
	m_previous_tick_profit = m_profit_per_second_no_timed_bonus;
	m_is_previous_dirty = false;
}

// ---- Marking for recalculation

void Animal::clear_profit()
{
	m_profit = m_profit_no_timed_bonus = 0;
	m_profit_per_second = m_profit_per_second_no_timed_bonus = 0;
}

void Animal::clear_maturation()
{
	m_maturation = m_maturation_no_timed_bonus = ONE_YEAR;
	m_profit_per_second = m_profit_per_second_no_timed_bonus = 0;
}

void Animal::set_dirty_profit()
{
	clear_profit();
	m_is_profit_dirty = true;
}

void Animal::set_dirty_maturation()
{
	clear_maturation();
	m_is_maturation_dirty = true;
}

void Animal::set_dirty()
{
	set_dirty_profit();
	set_dirty_maturation();
}

void Animal::set_dirty(game::LineageType lineage_type, LuckyEventType lucky_event_type)
{
	if (lineage_type != LineageType()) return;
	if (lucky_event_type == LuckyEventType::AnimalProfit) set_dirty_profit();
	if (lucky_event_type == LuckyEventType::AnimalMaturation) set_dirty_maturation();
}

// ---- Feeding

void Animal::assign_feed_goal()
{
	int32_t level = PlayerManager::get_feed_goal();
	for (int32_t draws = 1; level == FeedGoalPrevious() && draws < MAX_FEED_GOAL_DRAWS; ++draws)
		level = PlayerManager::get_feed_goal();
	assign_feed_goal(level);
}

void Animal::assign_feed_goal(int32_t candy_level)
{
	if (candy_level < 1 || candy_level > CandyManager::NumCandyDefinitions()) return;
	m_feed_goal = candy_level;
	on_animal_feed_goal_event(shared_from_this(), candy_level);
}

bool Animal::accepts(const Ptr<Candy>& candy) const
{
	return candy && FeedGoal() > 0 && candy->Level() >= FeedGoal();
}

bool Animal::feed(Ptr<Candy> candy)
{
	if (!accepts(candy) || !BoardManager::remove(candy)) return false;

	m_feed_goal_previous = FeedGoal();
	m_feed_goal = -1;
	set_dirty();
	update_feed_boost(candy);
	update_profit_and_maturation();
	on_animal_feed_event(shared_from_this(), candy);
	return true;
}

void Animal::update_feed_boost(const Ptr<Candy>& candy)
{
	const double seconds = PlayerManager::get_feed_boost_seconds(candy);
	if (!m_feed_boost || seconds <= 0) return;

	if (IsFeedBoostActive())
		m_feed_boost->add_time(seconds);
	else
		m_feed_boost->start(seconds);
	if (const double coefficient = PlayerManager::get_feed_boost_coefficient(); coefficient > 0)
		m_feed_boost->update_coefficient(coefficient);
}

} // namespace game
