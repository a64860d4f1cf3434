#include "benchmarks/pace_fit.h"

#include "engine/objects/field.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/economy/player/player_level_definition.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/quests/objectives/objective_definition.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

using namespace game;

// A step is sized by the egg points of the last quarter of the play so far, but at most of a day of three
// visits.
static constexpr size_t MOST_MINUTES_MEASURED = 45;
static constexpr double OUT_OF_REACH = 1e200;

// ---- Wishes

bool PaceFit::is_wished() { return std::getenv("PACE_FIT_LEVELS") || std::getenv("PACE_FIT_STEPS"); }

PaceFit::Wishes PaceFit::read_wishes(const char* variable)
{
	Wishes wishes;
	const char* text = std::getenv(variable);
	int32_t id = 0;
	double minutes = 0;
	for (int length = 0; text && std::sscanf(text, "%d:%lf%n", &id, &minutes, &length) == 2; text += length) {
		wishes[id] = minutes;
		if (text[length] == ',') ++length;
	}
	return wishes;
}

double PaceFit::wish_for(const Wishes& wishes, int32_t id)
{
	const auto next = wishes.lower_bound(id);
	if (next == wishes.end()) return 0;
	if (next->first == id) return next->second;
	if (next == wishes.begin()) return 0;
	const auto previous = std::prev(next);
	return std::lerp(previous->second, next->second,
	                 double(id - previous->first) / (next->first - previous->first));
}

// ---- Fitting

PaceFit::PaceFit(FittedTables& result)
    : m_result(result), m_levels(read_wishes("PACE_FIT_LEVELS")), m_steps(read_wishes("PACE_FIT_STEPS"))
{
	for (const Ptr<PlayerLevelDefinition>& level : PlayerManager::get_definitions())
		if (wish_for(m_levels, level->Level()) > 0) level->set_XPRequirement(OUT_OF_REACH);
}

void PaceFit::adjust()
{
	if (++m_seconds % 60 == 0) m_egg_points.push_back(CurrencyManager::get_amount(CurrencyType::EggPoint));
	fit_level();
	fit_step();
}

// Once the wished time has come, lowers or raises the next level's requirement to the present experience, so
// that the next gain reaches the level.
void PaceFit::fit_level()
{
	const auto& levels = PlayerManager::get_definitions();
	const auto next = std::ranges::find(levels, PlayerManager::Level() + 1, &PlayerLevelDefinition::Level);
	if (next == levels.end() || PlayerManager::IsPendingLevelUp()) return;
	const double wish = wish_for(m_levels, (*next)->Level());
	if (wish <= 0 || m_seconds < 60 * wish) return;
	(*next)->set_XPRequirement(CurrencyManager::get_amount(CurrencyType::XP));
	m_result.experience[(*next)->Level()] = (*next)->XPRequirement();
}

static double& value_of(ObjectiveDefinition& step, const char* field)
{
	return engine::find_field(step, field).as<double>();
}

// Sizes a step when it begins, because a habitat that is completed during the step costs as much as the step.
void PaceFit::fit_step()
{
	const Ptr<ObjectiveDefinition> step = EggManager::ActiveObjective();
	if (!step || m_egg_points.empty()) return;
	const auto& track = EggManager::ActiveMetaObjective()->Objectives();
	const auto index = int32_t(std::ranges::find(track, step) - track.begin());
	if (index == std::exchange(m_step, index)) return;
	const double wish = wish_for(m_steps, index);
	if (wish <= 0) return;

	const size_t minutes = std::min(m_egg_points.size() / 4, MOST_MINUTES_MEASURED);
	const double gained = m_egg_points.back() - m_egg_points[m_egg_points.size() - 1 - minutes];
	const double size = std::max(1.0, std::floor(gained / double(std::max<size_t>(1, minutes)) * wish));
	const double change = step->Prerequisite() + size - step->Goal();
	if (m_result.track_start == 0) m_result.track_start = step->Prerequisite();
	m_result.steps[index] = size;
	value_of(*step, "goal") += change;
	for (size_t later = size_t(index) + 1; later < track.size(); ++later) {
		value_of(*track[later], "prerequisite") += change;
		value_of(*track[later], "goal") += change;
	}
}

// ---- The result

// Returns 0 if most games did not get there.
static double median(std::span<const FittedTables* const> games,
                     double (FittedTables::*table)[FittedTables::SIZE], size_t index)
{
	std::vector<double> values;
	for (const FittedTables* const game : games) values.push_back((game->*table)[index]);
	std::ranges::sort(values, {}, [](double value) { return value > 0 ? value : OUT_OF_REACH; });
	return values[values.size() / 2];
}

static double rounded_to_three_digits(double value)
{
	const double unit = std::pow(10, std::floor(std::log10(value)) - 2);
	return std::round(value / unit) * unit;
}

void print_fit(std::span<const FittedTables* const> games)
{
	for (size_t level = 0; level < FittedTables::SIZE; ++level)
		if (const double xp = median(games, &FittedTables::experience, level); xp > 0)
			std::printf("    <level n=\"%zu\" xp=\"%.3g\"\n", level, xp);
	double from = games.front()->track_start;
	for (size_t step = 0; step < FittedTables::SIZE; ++step) {
		const double size = median(games, &FittedTables::steps, step);
		if (size <= 0) continue;
		const double to = from + rounded_to_three_digits(size);
		std::printf("      <step id=\"%02zu\" from=\"%.0f\" to=\"%.0f\"/>\n", step, from, to);
		from = to;
	}
}
