// Shows the tournament's state with the time that it has left, and leads to its screens.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastTournamentTimer : public ToastBase {
	COMPONENT(ToastTournamentTimer, ToastBase)
	FIELDS(m_display_active, m_display_available, m_display_enrolled, m_display_concluding, m_display_default,
	       m_display_preview, m_display_scoring, m_display_waiting_for_server, m_display_wrong_lineage,
	       m_tween_pulse, m_label_concluding, m_label_timer)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastTournamentTimer::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void refresh() override;
	void on_click() override;
	static void on_switch_lineage_confirm();

protected:
	void add_listeners() override;
	double get_timer_seconds(Label label) override;

private:
	using Display = engine::Ref<engine::SceneObject>;

	void toggle_pulse(bool is_on);
	void on_tournament_state_changed_listener();

	Display m_display_active;
	Display m_display_available; // while the player is not enrolled
	Display m_display_enrolled;
	Display m_display_concluding;
	Display m_display_default; // unless the toast waits for the server or the lineage is wrong
	Display m_display_preview;
	Display m_display_scoring;
	Display m_display_waiting_for_server;
	Display m_display_wrong_lineage;
	engine::Ref<engine::Tween> m_tween_pulse;
	Label m_label_concluding;
	Labels m_label_timer;
};

} // namespace game
