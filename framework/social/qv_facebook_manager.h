// The player's Facebook login and friends.
// Placeholder: login, friends and app requests; it never initializes or raises an event.
#pragma once

#include "engine/core/event.h"

#include <string>
#include <vector>

namespace hadrix {

class QVFacebookManager {
public:
	static bool IsInitialized() { return false; }
	static bool IsLoggedIn() { return false; }
	static bool AreRequestsPending() { return false; }
	static inline engine::Event<> on_login_complete_event;
	static inline engine::Event<> on_logout_complete_event;
	static inline engine::Event<const std::vector<std::string>& /*friends*/, const std::string& /*type*/>
	    on_app_request_completed_event;
	static int32_t NumUnprocessedAppRequests() { return 0; }
	static inline engine::Event<> on_requests_loaded_event;
};

} // namespace hadrix
