#include "game/economy/profit/profit_info.h"

#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/util/enum_helper.h"

#include <algorithm>

namespace game {

static constexpr const char* SAVE_KEY_PREVIOUS_TICK_TIME = "ProfitInfo::PreviousTickTime{0}";

static std::string format_key(const char* key, LineageType lineage_type)
{
	return StringHelper::replace(key, "{0}", EnumHelper::get_string(lineage_type));
}

ProfitInfo::ProfitInfo(game::LineageType lineage_type)
    : m_lineage_type(lineage_type),
      m_currency_type(LineageManager::get_currency_soft(lineage_type)),
      m_max_profit_per_second(format_key("ProfitInfo::MaxProfitPerSecond{0}", lineage_type)),
      m_max_profit_per_second_no_timed_bonus(
          format_key("ProfitInfo::MaxProfitPerSecondNoTimedBonus{0}", lineage_type)),
      m_previous_tick_balance(format_key("ProfitInfo::PreviousSessionBalance{0}", lineage_type)),
      m_previous_tick_profit_per_second(
          format_key("ProfitInfo::PreviousTickProfitPerSecond{0}", lineage_type)),
      m_previous_tick_time(format_key(SAVE_KEY_PREVIOUS_TICK_TIME, lineage_type), in_past)
{
	// Older saves hold the time under the unformatted key.
	if (!m_previous_tick_time.is_stored())
		set_PreviousTickTime(SaveSystem::get_double(SAVE_KEY_PREVIOUS_TICK_TIME, Main::CurrentTime()));
}

// ---- Ticks

double ProfitInfo::PreviousTickTime() const
{
	return m_previous_tick_time.is_stored() ? m_previous_tick_time.get() : Main::CurrentTime();
}

void ProfitInfo::set_PreviousTickTime(double time)
{
	if (time >= Main::CurrentTime() && time >= PreviousTickTime()) m_previous_tick_time = time;
}

void ProfitInfo::set_profit(double profit, double profit_per_second, double profit_per_second_no_timed_bonus,
                            double time_delta)
{
	m_profit_per_second = std::min(profit_per_second, Main::MAX_VALUE);
	m_profit_per_second_no_timed_bonus = std::min(profit_per_second_no_timed_bonus, Main::MAX_VALUE);
	set_PreviousTickTime(Main::CurrentTime());
	if (!m_is_first_tick) {
		if (m_profit_per_second > m_max_profit_per_second) m_max_profit_per_second = m_profit_per_second;
		if (m_profit_per_second_no_timed_bonus > m_max_profit_per_second_no_timed_bonus)
			m_max_profit_per_second_no_timed_bonus = m_profit_per_second_no_timed_bonus;
	}
	m_previous_tick_balance = CurrencyManager::get_amount(m_currency_type);
	m_previous_tick_profit_per_second = m_profit_per_second_no_timed_bonus;
	process_first_tick(profit, time_delta);
}

// ---- The first tick

void ProfitInfo::process_first_tick(double profit, double time_delta)
{
	if (!m_is_first_tick || IsPaused()) return;
	m_offline_profit = profit;
	m_offline_seconds = time_delta;
	send_tick_event();
}

void ProfitInfo::send_tick_event()
{
	on_profit_info_tick_event(this);
	m_is_first_tick = false;
	m_time_event_sent = Main::CurrentTime();
}

double ProfitInfo::SecondsSinceEvent() const
{
	return m_time_event_sent <= 0 ? 0 : std::max(0.0, Main::CurrentTime() - m_time_event_sent);
}

// ---- Pausing

bool ProfitInfo::IsPaused() const
{
	return m_time_paused > 0 && (m_time_paused > m_time_unpaused || m_time_unpaused > Main::CurrentTime());
}

double ProfitInfo::SecondsPaused() const
{
	if (m_time_paused <= 0) return 0;
	const double end = m_time_paused < m_time_unpaused ? m_time_unpaused : Main::CurrentTime();
	return std::max(0.0, end - m_time_paused);
}

void ProfitInfo::pause()
{
	if (!IsPaused()) m_time_paused = Main::CurrentTime();
}

void ProfitInfo::unpause()
{
	if (!IsPaused()) return;
	m_is_first_tick = true;
	// After a pause in which the clock was set back, the lineage earns again once the clock has caught up.
	m_time_unpaused = std::max(Main::CurrentTime(), m_time_paused);
}

} // namespace game
