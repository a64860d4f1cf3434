// The top HUD's panel of the habitat points that earn the next habitat.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/quests/objectives/widget_objective_panel.h"

namespace game {

class WidgetImage;

// The panel, not HabitatManager, acquires the habitat: it waits until the player is on the habitat screen,
// and dismisses itself afterwards.
class WidgetHabitatObjective : public WidgetObjectivePanel {
	COMPONENT(WidgetHabitatObjective, WidgetObjectivePanel)
	FIELDS(m_widgets_image_habitat_type)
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
	List<WidgetImage> m_widgets_image_habitat_type;
	HabitatType m_habitat_type = HabitatType::Invalid; // The habitat to be earned.
};

} // namespace game
