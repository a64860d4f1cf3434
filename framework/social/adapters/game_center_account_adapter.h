// The social adapter of the game platform on iOS. Elsewhere its logins fail with ClientNotAllowed.
#pragma once

#include "framework/social/social_adapter_base.h"

#include <string>

namespace hadrix {

class GameCenterAccountAdapter : public SocialAdapterBase {
	RECORD(GameCenterAccountAdapter, SocialAdapterBase)
	static constexpr const char* ADAPTER_ID = "GameCenter";
	static constexpr const char* SERVER_KEY = "gamecenter";

	std::string AdapterID() const override { return ADAPTER_ID; }
	std::string QVServerKey() const override { return SERVER_KEY; }
	bool IsLoggedIn() const override;
	std::string UserID() const override;
	std::string DisplayName() const override;
	std::string SessionToken() const override;

	void initialize() override;
	void login() override;
	void logout() override;
	void renew_session_token() override; // completes immediately: the token cannot be renewed

private:
	void on_login_complete_listener() { report_login(); }
	void on_login_failed_listener();
	void on_logout_complete_listener() { report_logout(); }

	bool m_is_initialized = false;
};

} // namespace hadrix
