// One lineage's income, and what it earned while the player was away.
#pragma once

#include "engine/core/event.h"
#include "game/base/saved_time.h"
#include "game/enums/currency_type.h"
#include "game/enums/lineage_type.h"

namespace game {

// ProfitManager records every tick here. The first tick after a start or a pause covers the whole absence.
// Times are seconds of the game clock.
class ProfitInfo {
public:
	explicit ProfitInfo(game::LineageType lineage_type);

	game::LineageType LineageType() const { return m_lineage_type; }
	game::CurrencyType CurrencyType() const { return m_currency_type; }

	// ---- Ticks
	void set_profit(double profit, double profit_per_second, double profit_per_second_no_timed_bonus,
	                double time_delta);
	double ProfitPerSecond() const { return m_profit_per_second; }
	double ProfitPerSecondNoTimedBonus() const { return m_profit_per_second_no_timed_bonus; }
	double MaxProfitPerSecond() const { return m_max_profit_per_second; } // First ticks do not count.
	double MaxProfitPerSecondNoTimedBonus() const { return m_max_profit_per_second_no_timed_bonus; }
	double PreviousTickBalance() const { return m_previous_tick_balance; } // before that tick paid
	double PreviousTickProfitPerSecond() const { return m_previous_tick_profit_per_second; }
	double PreviousTickTime() const;
	void set_PreviousTickTime(double time); // Ignores a time before now or before the stored one.

	// ---- The first tick
	bool IsFirstTick() const { return m_is_first_tick; }
	double OfflineProfit() const { return m_offline_profit; }
	double OfflineSeconds() const { return m_offline_seconds; } // The whole absence, not capped.
	double TimeEventSent() const { return m_time_event_sent; }  // 0 before the first event
	double SecondsSinceEvent() const;
	void process_first_tick(double profit, double time_delta);
	void send_tick_event();
	// Raised before the wallet is paid. Listeners see IsFirstTick still true, and the previous TimeEventSent.
	static inline engine::Event<ProfitInfo*> on_profit_info_tick_event;

	// ---- Pausing
	void pause();
	void unpause(); // Makes the next tick a first tick.
	bool IsPaused() const;
	double SecondsPaused() const;
	double TimePaused() const { return m_time_paused; }
	double TimeUnpaused() const { return m_time_unpaused; }

private:
	game::LineageType m_lineage_type;
	game::CurrencyType m_currency_type;

	Saved<double> m_max_profit_per_second;
	Saved<double> m_max_profit_per_second_no_timed_bonus;
	Saved<double> m_previous_tick_balance;
	Saved<double> m_previous_tick_profit_per_second;
	SavedTime m_previous_tick_time;

	bool m_is_first_tick = true;
	double m_profit_per_second = 0;
	double m_profit_per_second_no_timed_bonus = 0;
	double m_offline_profit = 0;
	double m_offline_seconds = 0;
	double m_time_paused = 0;
	double m_time_unpaused = 0;
	double m_time_event_sent = 0;
};

} // namespace game
