// Logs in to Facebook and waits for the outcome.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

// The first outcome closes the popup: a login, a failure, a failed cloud load, or the time-out.
class PopupFacebookConnecting : public PopupBase {
	COMPONENT(PopupFacebookConnecting, PopupBase)
	FIELDS(m_time_out)

protected:
	void on_show_start() override;
	void add_listeners() override;

private:
	void on_login_complete_listener();
	void on_login_failed_listener(const std::string& message);
	void on_wait_for_timeout_complete() { on_login_failed_listener({}); }
	void on_cloud_save_header_failed_listener(const std::string& message);
	void on_cloud_save_save_state_failed_listener(const std::string& message);
	static void on_cloud_save_available_listener();
	void dismiss_on_failure(const std::string& message_00, const std::string& message_01);

	float m_time_out = 0; // seconds
	engine::RoutineSlot m_wait_for_timeout;
};

} // namespace game
