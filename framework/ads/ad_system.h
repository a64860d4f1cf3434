// Advertisements of all networks.
#pragma once

#include <string>

namespace hadrix {

class AdSystem {
public:
	static bool IsInitialized() { return false; }
	static void initialize() {}
	static bool request_profile(const std::string& /*name*/) { return false; }
	static void start_offerwall() {}
};

} // namespace hadrix
