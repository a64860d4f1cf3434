// The player's friends.
#pragma once

#include "engine/core/event.h"

namespace hadrix {

class QVFacebookManager {
public:
	static bool IsInitialized() { return false; }
	static bool IsLoggedIn() { return false; }
	static inline engine::Event<> on_login_complete_event, on_logout_complete_event;
};

} // namespace hadrix
