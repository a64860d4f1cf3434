/*
 * Switches three medal objects so that at most one is displayed; each is set on every call, which
 * clears the medal of an earlier bucket.
 */
#include "game/events/tournament/ui/widget_tournament_percentile.h"

#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

void WidgetTournamentPercentile::populate(Percentile percentile)
{
	UIHelper::set_displayed(m_display_top_one, percentile == Percentile::TopOne);
	UIHelper::set_displayed(m_display_top_two, percentile == Percentile::TopTwo);
	UIHelper::set_displayed(m_display_top_three, percentile == Percentile::TopThree);
}

} // namespace game
