#include "game/events/festival/ui/toast_festival_timer.h"

#include "engine/ui/label.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/ui/festival_ui_helper.h"
#include "game/events/festival/ui/popup_festival_state.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

bool ToastFestivalTimer::is_relevant()
{
	if (m_remaining_wait > 0 || FestivalManager::IsPreview() || FestivalManager::IsActive()) return true;
	return FestivalManager::IsConcluding() && FestivalManager::NumRewardsReady() >= 1;
}

void ToastFestivalTimer::refresh()
{
	ToastBase::refresh();
	if (!is_relevant()) return dismiss();
	UIHelper::set_displayed(m_display_preview, FestivalManager::IsPreview());
	UIHelper::set_displayed(m_display_active, FestivalManager::IsActive());
	UIHelper::set_displayed(m_display_concluding, FestivalManager::IsConcluding());
	if (m_widget_currency) m_widget_currency->set_IsNameShowing(is_below_threshold());
	start_festival_timer(*this, m_label_timer);
	if (FestivalManager::SecondsRemaining() <= 0) dismiss();
}

double ToastFestivalTimer::get_timer_seconds(Label) { return FestivalManager::SecondsCountdown(); }

void ToastFestivalTimer::on_click()
{
	ToastBase::on_click();
	const Arguments arguments{UISource::ToastFestivalTimer};
	const bool knows_of_reward =
	    FestivalManager::NumRewardsReady() >= 1 && ScreenManager::is_instantiated<ScreenFestivalLauncher>();
	if (FestivalManager::IsPreview())
		PopupManager::show<PopupFestivalState>(arguments);
	else if (FestivalManager::IsConcluding() || knows_of_reward)
		ScreenManager::show<ScreenFestivalObjectives>(arguments);
	else
		ScreenManager::show<ScreenFestivalLauncher>(arguments);
}

void ToastFestivalTimer::add_listeners()
{
	ToastBase::add_listeners();
	listen<&ToastFestivalTimer::refresh>(FestivalManager::on_festival_state_changed_event);
	listen<&ToastFestivalTimer::on_currency_festival_changed_listener>(
	    Currency::on_currency_festival_changed_event);
}

bool ToastFestivalTimer::is_below_threshold() const
{
	return CurrencyManager::get_amount(CurrencyType::Festival) < m_threshold_currency;
}

void ToastFestivalTimer::on_currency_festival_changed_listener()
{
	if (is_below_threshold()) return;
	if (m_widget_currency) m_widget_currency->set_IsNameShowing(false);
	stop_listening<&ToastFestivalTimer::on_currency_festival_changed_listener>(
	    Currency::on_currency_festival_changed_event);
}

} // namespace game
