// Announces a video event.
#pragma once

#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

// Dormant. It is shown once for each event, and closes when the event ends.
class PopupVideoEventState : public PopupBase {
	COMPONENT(PopupVideoEventState, PopupBase)
	FIELDS(m_label_description, m_label_timer)
	ACTIONS(on_go_click)

	static bool& IsPending() { return PendingPopups::flag<PopupVideoEventState>(); }
	static bool show_if_pending(UISource source);
	void refresh() override;
	void on_go_click();

protected:
	void on_show_start() override;
	void add_listeners() override;
	double get_timer_seconds(Label label) override;

private:
	void on_video_event_state_changed_listener();

	Label m_label_description;
	Label m_label_timer;
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
};

} // namespace game
