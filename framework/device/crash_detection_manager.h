// Detects that the previous run ended in a crash.
// Placeholder: crash detection and its metric event; initialize() does nothing.
#pragma once

namespace hadrix {

class CrashDetectionManager {
public:
	static void initialize() {}
};

} // namespace hadrix
