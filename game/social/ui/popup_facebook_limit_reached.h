// Says that today's invites or requests are used up, and counts down to the next day.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

// Shown with true for invites or false for requests, and the source; with fewer arguments it does not show.
class PopupFacebookLimitReached : public PopupBase {
	COMPONENT(PopupFacebookLimitReached, PopupBase)
	FIELDS(m_display_max_invite, m_display_max_request, m_label_timer)

	void show(const Arguments& arguments) override;

protected:
	void on_show_start() override;
	double get_timer_seconds(Label label) override;

private:
	void invoke_show(bool is_app_invite, const Arguments& arguments);

	engine::Ref<engine::SceneObject> m_display_max_invite;
	engine::Ref<engine::SceneObject> m_display_max_request;
	Label m_label_timer;
	bool m_is_app_invite = false;
};

} // namespace game
