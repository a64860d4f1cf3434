/*
 * Keeps a toast up while a timed lucky event runs, showing its effect, its countdown and a paused
 * marker. The toast does no timing of its own for the event: the remaining seconds, the active
 * type and the paused state are read from LuckyEventManager each time. The manager's events drive
 * it once add_listeners has run. A claim refills the effect and redraws, pausing and unpausing
 * redraw, and completion dismisses the toast.
 */
#include "game/events/lucky/ui/toast_lucky_event_timer.h"

#include "engine/ui/label.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"

#include <cmath>

namespace game {

float ToastLuckyEventTimer::SecondsActive() const
{
	// With 30 seconds left this gives 31, so the toast's own period ends after the event's
	// countdown does.
	return float(LuckyEventManager::ActiveSecondsRemaining()) + 1;
}

bool ToastLuckyEventTimer::is_relevant() { return LuckyEventManager::ActiveSecondsRemaining() > 0; }
double ToastLuckyEventTimer::get_timer_seconds(Label) { return LuckyEventManager::ActiveSecondsRemaining(); }
void ToastLuckyEventTimer::on_wait()
{
	m_remaining_wait = float(LuckyEventManager::ActiveSecondsRemaining());
}

void ToastLuckyEventTimer::on_show_start()
{
	ToastBase::on_show_start();
	refresh_effect();
}

// A timed event that replaces another raises no complete event, so the toast stays and must be filled again.
void ToastLuckyEventTimer::on_lucky_event_claimed_listener()
{
	refresh_effect();
	refresh();
}

void ToastLuckyEventTimer::refresh_effect()
{
	// With no event running, the label and the stored wait keep their last values.
	if (!is_relevant()) return;
	switch (const LuckyEventType type = LuckyEventManager::ActiveLuckyEventType()) {
	case LuckyEventType::AnimalProfit:
		// The coefficient is rounded down for display, so 2.5 is shown as 2.
		UIHelper::set_loc(m_label_effect, "PHRASE_BONUS_PROFIT",
		                  std::floor(LuckyEventManager::get_coefficient(type)));
		break;
	case LuckyEventType::CandyRush: UIHelper::set_loc(m_label_effect, "PHRASE_CANDY_RUSH"); break;
	case LuckyEventType::AutoMerge: UIHelper::set_loc(m_label_effect, "PHRASE_AUTO_MERGE"); break;
	default: break;
	}
	// Takes over the remaining seconds of the current event; after a replacement the wait would
	// otherwise still be that of the old one.
	on_wait();
}

void ToastLuckyEventTimer::on_dismiss_start()
{
	ToastBase::on_dismiss_start();
	UIHelper::set_displayed(m_display_paused, false);
}

void ToastLuckyEventTimer::refresh()
{
	ToastBase::refresh();
	UIHelper::set_displayed(m_display_paused, LuckyEventManager::IsPaused());
	start_timer(m_label_timer);
}

void ToastLuckyEventTimer::add_listeners()
{
	using Self = ToastLuckyEventTimer;
	ToastBase::add_listeners();
	listen<&Self::on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&Self::on_lucky_event_complete_listener>(LuckyEventManager::on_lucky_event_complete_event);
	listen<&Self::refresh>(LuckyEventManager::on_lucky_event_paused_event);
	listen<&Self::refresh>(LuckyEventManager::on_lucky_event_unpaused_event);
}

} // namespace game
