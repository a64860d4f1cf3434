// The player's account with the device's games service.
#pragma once

#include "engine/core/event.h"

namespace game {

// Placeholder: signing in to the games service is not implemented.
class GameSocialManager {
public:
	static void setup() {}
	static bool IsLoggedIn() { return s_is_logged_in; }
	static inline bool s_is_logged_in = false; // Placeholder: only tests set it.
	static void login() {}
	static inline engine::Event<> on_game_social_login_complete_event;
	static inline engine::Event<> on_game_social_login_failed_event;
	static inline engine::Event<> on_game_social_logout_complete_event;
};

} // namespace game
