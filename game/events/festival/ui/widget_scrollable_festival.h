// One track in the list of a festival.
#pragma once

#include "game/quests/objectives/widget_scrollable_meta_objective.h"

namespace game {

class WidgetScrollableFestival : public WidgetScrollableMetaObjective {
	COMPONENT(WidgetScrollableFestival, WidgetScrollableMetaObjective)

	void populate(const Entry& data) override;

protected:
	void add_listeners() override;
	void on_timer_complete(Label) override { refresh(); } // the track has opened

private:
	void on_currency_festival_changed_listener();
};

} // namespace game
