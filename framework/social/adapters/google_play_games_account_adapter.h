// The social adapter of the game platform on Android.
#pragma once

#include "framework/social/social_adapter_base.h"

#include <string>

namespace hadrix {

// Its session token is a JSON object that holds a one-time auth code, so every login and renewal fetches a
// new code.
class GooglePlayGamesAccountAdapter : public SocialAdapterBase {
	RECORD(GooglePlayGamesAccountAdapter, SocialAdapterBase)
	static constexpr const char* ADAPTER_ID = "GooglePlayGames";
	static constexpr const char* SERVER_KEY = "gpgs";
	static constexpr const char* AUTH_CODE_KEY = "AuthCode";
	static constexpr const char* ID_TOKEN_KEY = "IDToken";
	static constexpr const char* INVALID_AUTH_CODE = "Invalid";

	std::string AdapterID() const override { return ADAPTER_ID; }
	std::string QVServerKey() const override { return SERVER_KEY; }
	bool IsLoggedIn() const override;
	std::string UserID() const override;
	std::string Username() const override;
	std::string DisplayName() const override;
	std::string SessionToken() const override { return m_auth_data; } // kept after a sign-out

	void initialize() override;
	void login() override;
	void logout() override;
	void renew_session_token() override;

private:
	void take_id_token();
	// Asks for a new code, stores it in m_auth_data, and calls `then` with whether there was one.
	void fetch_auth_code(void (Self::*then)(bool has_code));
	void on_login_code_received(bool has_code);
	void on_renewal_code_received(bool has_code);
	void on_login_complete_listener();
	void on_login_failed_listener();
	void on_logout_complete_listener() { report_logout(); }

	std::string m_auth_data;
	bool m_is_initialized = false;
};

} // namespace hadrix
