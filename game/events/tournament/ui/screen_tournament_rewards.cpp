/*
 * Lists the prizes of the active league and rebuilds the list when that league may have changed.
 * Enrollment, a change of state and each new showing lead to set_dirty(), and build_data() reads
 * the league and its prizes afresh from TournamentManager. The screen therefore keeps no prizes of
 * its own that could go stale.
 */
#include "game/events/tournament/ui/screen_tournament_rewards.h"

#include "game/enums/ui_source.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/popup_animal_tournament.h"
#include "game/events/tournament/ui/widget_tournament_league.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

void ScreenTournamentRewards::on_show_start()
{
	ScreenScrollable::on_show_start();
	set_dirty(); // the league may have changed while the screen was not listening
}

ScreenScrollable::Entries ScreenTournamentRewards::build_data()
{
	IsDataDirty = false;
	// Set together with the rows, so that the league shown and the prizes listed belong together.
	if (m_widget_league) m_widget_league->show(TournamentManager::ActiveLeague());
	const TournamentRewards& rewards = TournamentManager::get_rewards(TournamentManager::ActiveLeague());
	return {rewards.begin(), rewards.end()};
}

void ScreenTournamentRewards::add_listeners()
{
	ScreenScrollable::add_listeners();
	listen<&ScreenTournamentRewards::set_dirty>(TournamentManager::on_tournament_enroll_event);
	listen<&ScreenTournamentRewards::set_dirty>(TournamentManager::on_tournament_state_changed_event);
}

void ScreenTournamentRewards::on_animals_click()
{
	PopupManager::show<PopupAnimalTournament>({UISource::ScreenTournamentRewardsButtonAnimals});
}

} // namespace game
