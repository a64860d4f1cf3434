// The Facebook friends who may still be asked for a currency today.
#pragma once

#include "game/social/ui/screen_facebook_scrollable.h"

namespace game {

// Shown with the currency type and the source; with fewer arguments it does not show.
class ScreenFacebookRequest : public ScreenFacebookScrollable {
	COMPONENT(ScreenFacebookRequest, ScreenFacebookScrollable)
	ACTIONS(on_request_click)

	static constexpr float FACEBOOK_TIMEOUT = 15; // seconds from the last send until answers are given up

	void show(const Arguments& arguments) override;
	void on_request_click() { send_requests(); }

protected:
	Entries build_data() override;
	void on_app_request_completed_listener(const Ids& friend_ids, const std::string& request_type) override;

private:
	void invoke_show(CurrencyType currency_type, const Arguments& arguments);
	void send_requests();
	engine::Routine request_routine(Chunks friends);
	void on_wait_for_timeout_complete() { m_chunks_pending = 0; }

	CurrencyType m_currency_type = CurrencyType::Invalid;
	engine::RoutineSlot m_coroutine_request;
	engine::RoutineSlot m_wait_for_timeout;
};

} // namespace game
