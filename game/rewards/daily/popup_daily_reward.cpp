/*
 * Shows the state of the cycle and starts the collection of the active day. refresh() reads
 * everything from DailyRewardManager, and the timer counts down with the same source. A click
 * plays the day's claim animation, dismisses the popup and queues the bundle for the rewards
 * screen. The saved count does not change here, but when that bundle is claimed.
 */
#include "game/rewards/daily/popup_daily_reward.h"

#include "framework/runtime/collections/list_extensions.h"
#include "game/enums/ui_source.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/daily/widget_daily_reward.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_tier_type.h"

namespace game {

void PopupDailyReward::on_show_start()
{
	PopupBase::on_show_start();
	s_is_viewed = true;
	if (!IsDismissInProgress()) refresh(); // The first frame must not show the previous state.
}

void PopupDailyReward::refresh()
{
	const bool is_available = DailyRewardManager::IsAvailable();
	UIHelper::set_displayed(m_display_available, is_available);
	UIHelper::set_displayed(m_display_unavailable, !is_available);
	if (m_widget_tier_type) m_widget_tier_type->populate(DailyRewardManager::ActiveTierType());
	UIHelper::refresh(m_widgets_daily_reward);
	start_timer(m_label_timer);
}

double PopupDailyReward::get_timer_seconds(Label) { return DailyRewardManager::SecondsRemaining(); }

void PopupDailyReward::on_claim_click()
{
	if (!IsDismissInProgress()) start_coroutine(collect_routine(), m_coroutine_collect);
}

engine::Routine PopupDailyReward::collect_routine()
{
	// Lives in the coroutine's frame, so input stays disabled across both waits until the routine
	// ends.
	const ScopedLock lock = disable_input_scoped();
	co_await engine::next_frame;

	const int32_t day = DailyRewardManager::ActiveDay();
	if (const auto widget = hadrix::ListExtensions::value_or_default(m_widgets_daily_reward, day))
		widget->play_tweens_claim();
	co_await engine::next_frame;

	dismiss(UISource::PopupDailyRewardButtonCollect);
	// The bundle is built only now, and build_rewards() tests the availability again, so it may
	// pass null.
	ScreenManager::queue_rewards(DailyRewardManager::build_rewards(),
	                             UISource::PopupDailyRewardButtonCollect);
}

} // namespace game
