// The player's data on the publisher's servers.
// Placeholder: cloud upload, download and post-processing; it is never busy.
#pragma once

#include <string>

namespace hadrix {

class QVCloudDataHandler {
public:
	static void initialize(const std::string& /*advertiser_id*/) {}
	static bool IsPostProcessBusy() { return false; }
};

} // namespace hadrix
