#include "game/economy/profit/profit_manager.h"

#include "engine/core/log.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_info.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/text/list_texts.h"
#include "game/util/enum_list.h"

#include <algorithm>

namespace game {

static constexpr double BONUS_END_MARGIN = 0.01; // Seconds before its end at which a bonus is paid out.

static std::map<LineageType, ProfitInfo> s_lineage_profit_info;
static std::map<LineageType, double> s_offline_seconds_cap;
static ProfitInfo* s_profit_info = nullptr; // of the active lineage
static double s_offline_seconds_cap_active = 0;
static std::vector<double> s_extra_timestamps; // Reused every frame.

// ---- Setting up

// Reads entries such as "Earth,28800". A lineage without a cap earns nothing, so a wrong name is logged.
static std::map<LineageType, double> parse_offline_caps(const std::string& text)
{
	const std::vector<std::string> entries = StringHelper::split_list(text);
	for (const std::string& entry : entries) {
		const std::vector<std::string> fields = StringHelper::split_list_entry(entry);
		if (fields.empty() || !StringHelper::parse_field<LineageType>(fields.front()))
			engine::log_warning("An offline cap names no lineage: " + entry);
	}
	return StringHelper::parse_dictionary<LineageType>(entries);
}

void ProfitManager::setup()
{
	add_listeners();
	s_extra_timestamps.reserve(2);
	s_offline_seconds_cap = parse_offline_caps(hadrix::ABVariables::LINEAGE_OFFLINE_SECONDS_CAP.Value());
	for (const LineageType lineage_type : EnumList::all<LineageType>())
		s_lineage_profit_info.try_emplace(lineage_type, lineage_type);
}

static void select_lineage(LineageType lineage_type)
{
	s_offline_seconds_cap_active = ProfitManager::get_offline_seconds_cap(lineage_type);
	s_profit_info = ProfitManager::get_profit_info(lineage_type);
}

void ProfitManager::refresh() { select_lineage(LineageManager::ActiveLineageType()); }

void ProfitManager::add_listeners()
{
	stop_listening();
	listen<&on_lineage_changed_listener>(LineageManager::on_lineage_changed_event);
	listen<&on_game_paused_listener>(Main::on_main_pause_event);
	listen<&on_game_unpaused_listener>(Main::on_main_unpause_event);
}

void ProfitManager::on_lineage_changed_listener(LineageType previous, LineageType lineage_type)
{
	select_lineage(lineage_type);
	pause(previous);
	unpause(lineage_type);
}

void ProfitManager::on_game_paused_listener()
{
	for (const LineageType lineage_type : EnumList::all<LineageType>()) pause(lineage_type);
}

// The income may be that of a lucky event which has ended since. Recalculated, the absence is paid without
// it, and with the perk for time away.
void ProfitManager::on_game_unpaused_listener()
{
	for (const Ptr<Animal>& animal : AnimalManager::get_animals())
		if (animal) animal->set_dirty();
	for (const LineageType lineage_type : EnumList::all<LineageType>()) unpause(lineage_type);
}

void ProfitManager::pause(LineageType lineage_type)
{
	if (ProfitInfo* const info = get_profit_info(lineage_type)) info->pause();
}

void ProfitManager::unpause(LineageType lineage_type)
{
	if (ProfitInfo* const info = get_profit_info(lineage_type)) info->unpause();
}

// ---- The tick

void ProfitManager::add_extra_timestamp(double time, const std::vector<Ptr<Animal>>& animals)
{
	for (const Ptr<Animal>& animal : animals)
		if (animal) add_extra_timestamp(time, animal->FeedBoost());
}

void ProfitManager::add_extra_timestamp(double time, const TimedEffectBase* timed_effect)
{
	if (timed_effect) add_extra_timestamp(time, timed_effect->TimeEnd());
}

void ProfitManager::add_extra_timestamp(double time, double time_end)
{
	if (time > time_end && time_end > s_profit_info->PreviousTickTime())
		s_extra_timestamps.push_back(time_end);
}

// Pays each stretch between two bonus ends at the rate that held during it.
static double tick_ended_bonuses(Animal& animal, bool is_first_tick)
{
	double profit = 0;
	for (const double time_end : s_extra_timestamps) {
		profit += animal.tick(time_end - BONUS_END_MARGIN, is_first_tick);
		animal.set_dirty();
	}
	return profit;
}

void ProfitManager::tick()
{
	if (Main::IsPaused() || !Main::IsGameInitialized() || !s_profit_info || s_profit_info->IsPaused()) return;
	const AnimalManager::Animals& animals = AnimalManager::get_animals();
	if (animals.empty()) return;

	ProfitInfo& info = *s_profit_info;
	const double previous = info.ProfitPerSecond();
	const bool is_first_tick = info.IsFirstTick();
	const double time = Main::IsTimeCheater() ? std::min(Main::CurrentTimeDevice(), Main::CurrentTime())
	                                          : Main::CurrentTime();
	const double time_delta = std::max(0.0, time - info.PreviousTickTime());

	s_extra_timestamps.clear();
	add_extra_timestamp(time, animals);
	add_extra_timestamp(time, ProfitBoostManager::get_time_end(info.LineageType()));
	std::ranges::sort(s_extra_timestamps);

	double profit = 0;
	double per_second = 0;
	double per_second_no_bonus = 0;
	bool is_dirty = false;
	for (size_t slot = 0; slot < animals.size(); ++slot) { // By index: listeners may add animals.
		const Ptr<Animal> animal = animals[slot];
		if (!animal) continue;
		profit += tick_ended_bonuses(*animal, is_first_tick);
		is_dirty |= animal->IsDirty();
		profit += animal->tick(time, is_first_tick);
		per_second += animal->ProfitPerSecond();
		per_second_no_bonus += animal->ProfitPerSecondNoTimedBonus();
		if (animal->IsPreviousDirty()) animal->save_previous_tick();
	}
	if (is_first_tick) profit *= 1 + VIPManager::CoefficientOfflineProfit();
	profit = std::clamp(profit, 0.0, Main::MAX_VALUE);

	info.set_profit(profit, per_second, per_second_no_bonus, time_delta);
	CurrencyManager::add_amount(info.CurrencyType(), profit, CurrencySource::Profit);
	if (is_dirty || info.ProfitPerSecond() != previous)
		on_profit_per_second_changed_event(info.LineageType(), previous, info.ProfitPerSecond());
}

// ---- Queries

static double read(const ProfitInfo* info, double (ProfitInfo::*getter)() const)
{
	return info ? (info->*getter)() : 0;
}

bool ProfitManager::IsFirstTick() { return s_profit_info && s_profit_info->IsFirstTick(); }
double ProfitManager::ProfitPerSecond() { return read(s_profit_info, &ProfitInfo::ProfitPerSecond); }
double ProfitManager::MaxProfitPerSecond() { return read(s_profit_info, &ProfitInfo::MaxProfitPerSecond); }
double ProfitManager::OfflineProfit() { return read(s_profit_info, &ProfitInfo::OfflineProfit); }
double ProfitManager::OfflineSeconds() { return read(s_profit_info, &ProfitInfo::OfflineSeconds); }
double ProfitManager::OfflineSecondsCap() { return s_offline_seconds_cap_active; }

double ProfitManager::ProfitPerSecondNoTimedBonus()
{
	return read(s_profit_info, &ProfitInfo::ProfitPerSecondNoTimedBonus);
}

double ProfitManager::MaxProfitPerSecondNoTimedBonus()
{
	return read(s_profit_info, &ProfitInfo::MaxProfitPerSecondNoTimedBonus);
}

ProfitInfo* ProfitManager::get_profit_info(LineageType lineage_type)
{
	const auto found = s_lineage_profit_info.find(lineage_type);
	return lineage_type != LineageType::Invalid && found != s_lineage_profit_info.end() ? &found->second
	                                                                                    : nullptr;
}

double ProfitManager::get_profit_per_second(LineageType lineage_type)
{
	return read(get_profit_info(lineage_type), &ProfitInfo::ProfitPerSecond);
}

double ProfitManager::get_profit_per_second_no_timed_bonus(LineageType lineage_type)
{
	return read(get_profit_info(lineage_type), &ProfitInfo::ProfitPerSecondNoTimedBonus);
}

double ProfitManager::get_max_profit_per_second(LineageType lineage_type)
{
	return read(get_profit_info(lineage_type), &ProfitInfo::MaxProfitPerSecond);
}

double ProfitManager::get_max_profit_per_second(CurrencyType currency_soft)
{
	return get_max_profit_per_second(LineageManager::get_lineage_type(currency_soft));
}

double ProfitManager::get_max_profit_per_second_no_timed_bonus(LineageType lineage_type)
{
	return read(get_profit_info(lineage_type), &ProfitInfo::MaxProfitPerSecondNoTimedBonus);
}

double ProfitManager::get_max_profit_per_second_no_timed_bonus(CurrencyType currency_soft)
{
	return get_max_profit_per_second_no_timed_bonus(LineageManager::get_lineage_type(currency_soft));
}

double ProfitManager::get_offline_profit(LineageType lineage_type)
{
	return read(get_profit_info(lineage_type), &ProfitInfo::OfflineProfit);
}

double ProfitManager::get_offline_seconds(LineageType lineage_type)
{
	return read(get_profit_info(lineage_type), &ProfitInfo::OfflineSeconds);
}

double ProfitManager::get_offline_seconds_cap(LineageType lineage_type)
{
	if (lineage_type == LineageType::Invalid) return 0;
	const auto found = s_offline_seconds_cap.find(lineage_type);
	return found != s_offline_seconds_cap.end() ? found->second : -1;
}

} // namespace game
