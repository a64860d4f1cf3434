#include "game/rewards/wheel/toast_fortune_wheel.h"

#include "game/ads/video_event_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

bool ToastFortuneWheel::is_relevant()
{
	if (m_remaining_wait > 0) return true;
	if (!FortuneWheelManager::IsAvailable()) return false;
	const CurrencyType token = CurrencyType::TokenFortuneWheel;
	return FortuneWheelManager::IsIncentAvailable() ||
	       (Statistics::get_num_spent(token) <= 0 && CurrencyManager::get_amount(token) >= 1);
}

void ToastFortuneWheel::on_show_start()
{
	ToastBase::on_show_start();
	UIHelper::set_displayed(m_display_video_event,
	                        VideoEventManager::is_active(VideoEventType::FortuneWheel));
}

void ToastFortuneWheel::on_click()
{
	ToastBase::on_click();
	ScreenManager::show<ScreenFortuneWheel>({UISource::ToastFortuneWheel});
}

} // namespace game
