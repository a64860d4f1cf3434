// Previews the next level: its rewards, the features it unlocks and the experience still needed.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace engine {
class UIGrid;
}

namespace game {

class WidgetReward;

class PopupPlayerLevelRewards : public PopupBase {
	COMPONENT(PopupPlayerLevelRewards, PopupBase)
	FIELDS(m_widgets_reward, m_grids, m_label_title, m_label_xp_needed, m_display_rewards,
	       m_display_top_level)

	UISource UISourceDismiss() const override { return UISource::PopupPlayerLevelRewardsButtonDismiss; }
	void reset();
	void populate_rewards();
	void populate_systems();

protected:
	void on_show_start() override;

private:
	List<WidgetReward> m_widgets_reward;
	List<engine::UIGrid> m_grids;
	Label m_label_title; // the next level, or the top level itself
	Label m_label_xp_needed;
	engine::Ref<engine::SceneObject> m_display_rewards;
	engine::Ref<engine::SceneObject> m_display_top_level; // replaces the rewards when there is no next level
};

} // namespace game
