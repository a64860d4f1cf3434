// One row in the list of a league's prizes.
#pragma once

#include "game/ui/lists/widget_scrollable.h"

namespace game {

class WidgetTournamentReward;

class WidgetScrollableTournamentReward : public WidgetScrollable {
	COMPONENT(WidgetScrollableTournamentReward, WidgetScrollable)
	FIELDS(m_widget_reward)

	Entry Data() const override;
	void populate(const Entry& data) override; // Anything but a TournamentReward dismisses the row.
	void refresh() override;

private:
	engine::Ref<WidgetTournamentReward> m_widget_reward;
};

} // namespace game
