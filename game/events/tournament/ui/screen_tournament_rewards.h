// Lists the prizes of the player's league. Dormant.
#pragma once

#include "game/ui/lists/screen_scrollable.h"

namespace game {

class WidgetTournamentLeague;

// Both the rows and the league widget are filled in build_data(), so a change to what the screen
// lists belongs there and not in the listeners.
class ScreenTournamentRewards : public ScreenScrollable {
	COMPONENT(ScreenTournamentRewards, ScreenScrollable)
	FIELDS(m_widget_league)
	ACTIONS(on_animals_click)

	void on_animals_click();

protected:
	void on_show_start() override;
	void add_listeners() override;
	bool SnapOnRefresh() const override { return false; }
	Entries build_data() override;

private:
	engine::Ref<WidgetTournamentLeague> m_widget_league;
};

} // namespace game
