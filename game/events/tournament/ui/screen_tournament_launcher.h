// Invites the player to enter the tournament, and shows its best prize. Dormant.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"

namespace game {

class WidgetTournamentLeague;
class WidgetTournamentReward;

// Entering takes two steps that share no state except the dismiss source: on_enroll_click() closes
// the screen, and the hook that runs on dismissal opens the popup. Any new way to close the screen
// needs a source of its own.
class ScreenTournamentLauncher : public ScreenBase {
	COMPONENT(ScreenTournamentLauncher, ScreenBase)
	FIELDS(m_widget_button_enroll, m_label_enroll, m_label_timer, m_widget_reward, m_widget_league)
	ACTIONS(on_animals_click, on_enroll_click, on_rewards_click)

	engine::SceneObject* TransformButtonEnroll() const;
	engine::SceneObject* TransformWidgetTournamentReward() const;

	void refresh() override;
	void on_animals_click();
	// The name popup follows in send_events_on_dismiss().
	void on_enroll_click() { dismiss(UISource::ScreenTournamentLauncherButtonEnroll); }
	void on_rewards_click();

protected:
	void on_show_start() override;
	void send_events_on_dismiss() override;
	void add_listeners() override;
	double get_timer_seconds(Label label) override;

private:
	void on_tournament_state_changed_listener()
	{
		// The offer may not hold in the new state, so the screen closes. This source differs from
		// the enroll button's, which keeps the name popup from opening.
		dismiss(UISource::ScreenTournamentLauncherTournamentStateChanged);
	}

	engine::Ref<WidgetButton> m_widget_button_enroll;
	Label m_label_enroll;
	Label m_label_timer;
	engine::Ref<WidgetTournamentReward> m_widget_reward;
	engine::Ref<WidgetTournamentLeague> m_widget_league;
};

} // namespace game
