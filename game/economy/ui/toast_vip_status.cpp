#include "game/economy/ui/toast_vip_status.h"

#include "engine/ui/label.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/ui/screen_vip.h"
#include "game/enums/ui_source.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/screen_manager.h"
#include "game/util/time_helper.h"

namespace game {

bool ToastVIPStatus::is_relevant()
{
	const double seconds = VIPManager::SecondsRemaining();
	return RemainingWait() > 0 || VIPManager::IsNewLevel() ||
	       (seconds > 0 && seconds <= TimeHelper::SECONDS_IN_HOURS_01);
}

void ToastVIPStatus::refresh()
{
	ToastBase::refresh();
	m_current_state = State::Timer;
	if (VIPManager::IsNewLevel())
		m_current_state = VIPManager::Level() == 1 ? State::Unlocked : State::LevelUp;
	UIHelper::set_displayed(m_display_level_up, m_current_state == State::LevelUp);
	UIHelper::set_displayed(m_display_timer, m_current_state == State::Timer);
	UIHelper::set_displayed(m_display_unlocked, m_current_state == State::Unlocked);
	start_timer(m_label_timer);
}

double ToastVIPStatus::get_timer_seconds(Label) { return VIPManager::SecondsRemaining(); }

void ToastVIPStatus::on_click()
{
	ToastBase::on_click();
	ScreenManager::show<ScreenVIP>({UISource::ToastVIPStatus});
}

} // namespace game
