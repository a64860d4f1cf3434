// The state of the sign-in to Game Center. Off iOS every login fails.
#pragma once

#include "engine/core/event.h"

#include <string>

namespace hadrix {

class QVGameCenterManager {
public:
	static constexpr const char* JSON_KEY_PLAYER_ID = "player_id";
	static constexpr const char* JSON_KEY_DISPLAY_NAME = "display_name";

	static inline engine::Event<> on_initialize_complete_event;
	static inline engine::Event<> on_login_attempt_event;
	static inline engine::Event<> on_login_complete_event;
	static inline engine::Event<> on_login_failed_event;
	static inline engine::Event<> on_logout_complete_event;

	static bool IsInitialized() { return s_is_initialized; }
	static bool IsLoggedIn();
	static const std::string& UserID() { return s_user_id; }
	static const std::string& UserName() { return s_user_name; }
	static std::string SessionToken() { return IsLoggedIn() ? s_session_token : ""; }

	static void initialize(bool auto_sign_in);
	static void login();
	static void logout();
	// Receives the bridge's JSON object after a successful authentication. The whole text is the token.
	static void authentication_info_retrieval_finished(const std::string& json);

private:
	static inline bool s_is_initialized = false;
	static inline bool s_is_authenticated = false;
	static inline std::string s_session_token;
	static inline std::string s_user_id;
	static inline std::string s_user_name;
};

} // namespace hadrix
