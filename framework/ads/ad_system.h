// Advertisements from all ad networks.
// Placeholder: ad providers, profiles and the offerwall; it never initializes or raises an event.
#pragma once

#include "engine/core/event.h"
#include <string>

namespace hadrix {

class AdSystem {
public:
	static bool IsInitialized() { return s_initialized; }
	static void initialize() {}
	static bool request_profile(const std::string& /*name*/) { return false; }
	static void start_offerwall() {}
	static bool IsBusy() { return false; }
	static inline engine::Event<const std::string& /*provider*/, const std::string& /*placement*/>
	    OnInterstitialDisplayedEvent;
	static inline engine::Event<const std::string& /*provider*/, const std::string& /*placement*/>
	    OnInterstitialDismissedEvent;

	static inline bool s_initialized = false; // always false until there are ad providers
};

} // namespace hadrix
