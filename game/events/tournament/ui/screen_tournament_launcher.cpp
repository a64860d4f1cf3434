/*
 * Offers enrollment and hands over to the name popup. Showing the screen fills in the top prize
 * and the active league, while refresh() keeps the enroll button in step with the lineage that the
 * player is in. A tap on that button only dismisses the screen with its own UISource, and
 * send_events_on_dismiss() reads the source back to decide whether the popup follows. The
 * tournament's data stays in TournamentManager and is asked for when needed.
 */
#include "game/events/tournament/ui/screen_tournament_launcher.h"

#include "engine/ui/label.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/popup_animal_tournament.h"
#include "game/events/tournament/ui/popup_tournament_user_name.h"
#include "game/events/tournament/ui/screen_tournament_rewards.h"
#include "game/events/tournament/ui/widget_tournament_league.h"
#include "game/events/tournament/ui/widget_tournament_reward.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

static constexpr float DELAY_REFRESH = 1; // seconds, while the player cannot enroll

engine::SceneObject* ScreenTournamentLauncher::TransformButtonEnroll() const
{
	// Null when the button is not set, so callers have to check the result.
	return m_widget_button_enroll ? &m_widget_button_enroll->object() : nullptr;
}

engine::SceneObject* ScreenTournamentLauncher::TransformWidgetTournamentReward() const
{
	return m_widget_reward ? &m_widget_reward->object() : nullptr;
}

void ScreenTournamentLauncher::on_show_start()
{
	ScreenBase::on_show_start();
	UIHelper::set_loc(m_label_enroll, "LABEL_PLAY_NOW");
	// The prize and the league are set once for each showing and not in refresh(), which runs
	// again and again while the player cannot enroll.
	if (m_widget_reward) m_widget_reward->populate(TournamentManager::get_reward(Percentile::TopOne));
	if (m_widget_league) m_widget_league->show(TournamentManager::ActiveLeague());
}

void ScreenTournamentLauncher::refresh()
{
	const bool is_available = TournamentManager::is_enroll_available(LineageManager::ActiveLineageType());
	if (m_widget_button_enroll) m_widget_button_enroll->set_IsAvailable(is_available);
	// The screen has no listener for the moment when enrolling becomes possible, so it asks again
	// after a second. Once the button is available, no further refresh is scheduled here.
	if (!is_available) wait_to_refresh(DELAY_REFRESH);
	start_timer(m_label_timer);
}

// The label is ignored because the screen has a single timer.
double ScreenTournamentLauncher::get_timer_seconds(Label) { return TournamentManager::SecondsRemaining(); }

void ScreenTournamentLauncher::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&ScreenTournamentLauncher::on_tournament_state_changed_listener>(
	    TournamentManager::on_tournament_state_changed_event);
}

void ScreenTournamentLauncher::on_animals_click()
{
	PopupManager::show<PopupAnimalTournament>({UISource::ScreenTournamentLauncherButtonAnimals});
}

// The name popup opens only once the launcher has gone, because the returning habitat closes every popup.
void ScreenTournamentLauncher::send_events_on_dismiss()
{
	ScreenBase::send_events_on_dismiss();
	if (DismissSource() == UISource::ScreenTournamentLauncherButtonEnroll)
		PopupManager::show<PopupTournamentUserName>({DismissSource()});
}

void ScreenTournamentLauncher::on_rewards_click()
{
	ScreenManager::show<ScreenTournamentRewards>({UISource::ScreenTournamentLauncherButtonRewards});
}

} // namespace game
