/*
 * Adapts a prize widget to a scrolling list. The row keeps no reward of its own: it hands each
 * entry to the nested widget and reads it back from there.
 */
#include "game/events/tournament/ui/widget_scrollable_tournament_reward.h"

#include "game/events/tournament/tournament_reward.h"
#include "game/events/tournament/ui/widget_tournament_reward.h"

namespace game {

WidgetScrollable::Entry WidgetScrollableTournamentReward::Data() const
{
	return m_widget_reward ? m_widget_reward->TournamentReward() : nullptr;
}

void WidgetScrollableTournamentReward::populate(const Entry& data)
{
	// The cast gives null for any other entry type, which also clears the nested widget.
	const Ptr<TournamentReward> reward = std::dynamic_pointer_cast<TournamentReward>(data);
	if (m_widget_reward) m_widget_reward->populate(reward);
	reward ? show() : dismiss();
}

void WidgetScrollableTournamentReward::refresh()
{
	if (m_widget_reward) m_widget_reward->refresh();
}

} // namespace game
