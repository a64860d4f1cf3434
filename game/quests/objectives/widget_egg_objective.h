// The top HUD's panel of the egg points that earn the next egg.
#pragma once

#include "game/quests/objectives/widget_objective_panel.h"

namespace game {

class WidgetReward;

// The panel, not EggManager, claims the egg: it waits until the player is on the habitat screen to see it
// come.
class WidgetEggObjective : public WidgetObjectivePanel {
	COMPONENT(WidgetEggObjective, WidgetObjectivePanel)
	FIELDS(m_widgets_reward)
	ACTIONS(on_info_click)

	void on_info_click();

protected:
	void on_show_start() override;
	void add_listeners() override;
	void refresh_objective() override;
	double get_points(const Ptr<Candy>& candy) const override;
	bool is_goal_reached() const override;
	engine::Routine complete_routine() override;

private:
	List<WidgetReward> m_widgets_reward; // In the bubble.
};

} // namespace game
