// The player's friends.
#pragma once

#include "engine/core/event.h"

#include <string>
#include <vector>

namespace hadrix {

class QVFacebookManager {
public:
	static bool IsInitialized() { return false; }
	static bool IsLoggedIn() { return false; }
	static inline engine::Event<> on_login_complete_event, on_logout_complete_event;
	static inline engine::Event<const std::vector<std::string>& /*friends*/, const std::string& /*type*/>
	    on_app_request_completed_event;
};

} // namespace hadrix
