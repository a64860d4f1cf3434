/*
 * Offers the daily reward in a toast that opens its popup on a click.
 */
#include "game/rewards/daily/toast_daily_reward.h"

#include "game/enums/ui_source.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/daily/popup_daily_reward.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/widgets/widget_tier_type.h"

namespace game {

// A wait that is still running keeps the toast relevant even when no reward is available.
bool ToastDailyReward::is_relevant() { return m_remaining_wait > 0 || DailyRewardManager::IsAvailable(); }

void ToastDailyReward::on_show_start()
{
	ToastBase::on_show_start();
	// Set once per showing, not updated while the toast is visible.
	UIHelper::populate(m_widgets_tier_type, DailyRewardManager::ActiveTierType());
}

void ToastDailyReward::on_click()
{
	ToastBase::on_click();
	PopupManager::show<PopupDailyReward>({UISource::ToastDailyReward});
}

} // namespace game
