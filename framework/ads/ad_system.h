// Advertisements of all networks.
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
	    OnInterstitialDisplayedEvent, OnInterstitialDismissedEvent;

	static inline bool s_initialized = false; // so far there are no advertisements
};

} // namespace hadrix
