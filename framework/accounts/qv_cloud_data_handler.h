// The player's data on the maker's servers.
#pragma once

#include <string>

namespace hadrix {

class QVCloudDataHandler {
public:
	static void initialize(const std::string& /*advertiser_id*/) {}
	static bool IsPostProcessBusy() { return false; }
};

} // namespace hadrix
