/*
 * Lists the species marked for tournaments above a countdown to the end of the current phase, with
 * a separate display for an empty list.
 */
#include "game/events/tournament/ui/popup_animal_tournament.h"

#include "engine/ui/label.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"

#include <algorithm>

namespace game {

void PopupAnimalTournament::refresh()
{
	refresh_scrollable_base(/*is_data_dirty=*/true);
	// Has to follow the refresh above, which fills the data tested here. A missing layout counts
	// as empty.
	UIHelper::set_displayed(m_display_empty, !m_scroll_view_layout || m_scroll_view_layout->Data().empty());
	start_timer(m_label_timer);
}

ScrollViewLayout::Entries PopupAnimalTournament::get_data()
{
	AnimalManager::Definitions species =
	    AnimalManager::get_definitions([](const AnimalDefinition& each) { return each.IsTournament(); });
	// The stable sort keeps species of equal rarity in the order they were defined.
	std::ranges::stable_sort(species, {}, [](const Ptr<AnimalDefinition>& each) { return each->Rarity(); });
	return {species.begin(), species.end()};
}

double PopupAnimalTournament::get_timer_seconds(Label) { return TournamentManager::SecondsRemaining(); }

} // namespace game
