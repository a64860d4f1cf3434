// Notices when the last run ended in a crash.
#pragma once

namespace hadrix {

class CrashDetectionManager {
public:
	static void initialize() {}
};

} // namespace hadrix
