// Shows the seven days of the daily reward, and collects today's.
#pragma once

#include "game/enums/ui_source.h"
#include "game/save/saved.h"
#include "game/ui/base/popup_base.h"

namespace game {

class WidgetDailyReward;
class WidgetTierType;

// Collecting hands the bundle to the rewards screen, which marks this popup as pending again.
class PopupDailyReward : public PopupBase {
	COMPONENT(PopupDailyReward, PopupBase)
	FIELDS(m_widgets_daily_reward, m_display_available, m_display_unavailable, m_label_timer,
	       m_widget_tier_type)
	ACTIONS(on_claim_click)

	static constexpr const char* SAVE_KEY_IS_VIEWED = "PopupDailyReward::";
	static bool IsViewed() { return s_is_viewed; }

	void refresh() override;
	void on_claim_click();
	UISource UISourceDismiss() const override { return UISource::PopupDailyRewardButtonDismiss; }

protected:
	void on_show_start() override;
	double get_timer_seconds(Label label) override;
	void on_timer_complete(Label) override { wait_to_refresh_end_of_frame(); }

private:
	engine::Routine collect_routine();

	static inline Saved<bool> s_is_viewed{SAVE_KEY_IS_VIEWED};

	List<WidgetDailyReward> m_widgets_daily_reward; // indexed by day
	engine::Ref<engine::SceneObject> m_display_available;
	engine::Ref<engine::SceneObject> m_display_unavailable;
	Label m_label_timer;
	engine::Ref<WidgetTierType> m_widget_tier_type;
	engine::RoutineSlot m_coroutine_collect;
};

} // namespace game
