// One day in the daily reward's popup: collected, to be collected now, or still to come.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class WidgetTierType;

class WidgetDailyReward : public WidgetBase {
	COMPONENT(WidgetDailyReward, WidgetBase)
	FIELDS(m_day, m_labels, m_widgets_tier_type, m_display_available, m_display_claimed,
	       m_display_unavailable, m_tweens_claim)

	void refresh() override;
	void play_tweens_claim(); // refreshes when they have ended

private:
	int32_t m_day = 0; // 0 to 6
	Labels m_labels;
	List<WidgetTierType> m_widgets_tier_type;
	engine::Ref<engine::SceneObject> m_display_available;
	engine::Ref<engine::SceneObject> m_display_claimed;
	engine::Ref<engine::SceneObject> m_display_unavailable;
	List<engine::Tween> m_tweens_claim;
};

} // namespace game
