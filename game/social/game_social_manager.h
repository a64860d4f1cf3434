// The player's sign-in to the device's game platform.
#pragma once

#include "engine/core/event.h"
#include "framework/net/calls/server_error_code.h"
#include "game/base/listening.h"

#include <string>

namespace game {

// The sign-in at start-up ends before setup(), so it raises none of these events: read IsLoggedIn().
class GameSocialManager : public StaticListening<GameSocialManager> {
public:
	static inline engine::Event<> on_game_social_login_complete_event;
	static inline engine::Event<> on_game_social_login_failed_event;
	static inline engine::Event<> on_game_social_logout_complete_event;

	static void setup() { add_listeners(); }
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }

	static bool IsLoggedIn();
	// Call it only while signed out: otherwise it raises the complete event and then the failed event.
	static void login();
	static void logout();
	static void show_platform_achievements(); // opens the platform's own screen

private:
	using ErrorCode = hadrix::ServerErrorCode;
	static void on_social_login_complete_listener(const std::string& adapter_id, ErrorCode code,
	                                              const std::string& message);
	static void on_social_logout_complete_listener(const std::string& adapter_id, ErrorCode code,
	                                               const std::string& message);
};

} // namespace game
