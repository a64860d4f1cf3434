/*
 * Derives the look of one day from its index and the active day.
 */
#include "game/rewards/daily/widget_daily_reward.h"

#include "game/rewards/daily/daily_reward_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/widgets/widget_tier_type.h"

namespace game {

void WidgetDailyReward::refresh()
{
	const int32_t active_day = DailyRewardManager::ActiveDay();
	// Exactly one of the three displays is on. With three collections and a reward available, days
	// 0 to 2 are claimed, 3 is available and 4 to 6 are still to come; after the claim the active
	// day stays 3 and turns to claimed.
	const bool is_available = m_day == active_day && DailyRewardManager::IsAvailable();
	UIHelper::set_displayed(m_display_available, is_available);
	UIHelper::set_displayed(m_display_claimed, m_day <= active_day && !is_available);
	UIHelper::set_displayed(m_display_unavailable, m_day > active_day);
	UIHelper::set_loc(m_labels, "LABEL_DAY_X", {m_day + 1});
	UIHelper::populate(m_widgets_tier_type, DailyRewardManager::get_tier_type(m_day));
	UIHelper::skip(m_tweens_claim);
}

void WidgetDailyReward::play_tweens_claim() { wait_to_refresh(UIHelper::play(m_tweens_claim)); }

} // namespace game
