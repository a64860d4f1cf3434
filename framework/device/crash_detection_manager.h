// Detects that the previous run ended without pausing or quitting.
#pragma once

#include <string>

namespace hadrix {

// A marker file exists while the game runs in the foreground, so finding it at start-up means a crash. The
// same file holds the log of potentially unsafe actions.
class CrashDetectionManager {
public:
	static constexpr const char* MARKER_FILE_NAME = "CrashDetection.log"; // in the internal storage folder

	static void initialize(); // reports a crash to the analytics; later calls do nothing
	static bool DidLastSessionCrash() { return s_did_last_session_crash; } // false before initialize()
	// Appends "system_name: text" to the marker file, if that exists. Failures are ignored.
	static void log_potentially_unsafe_action(const std::string& system_name, const std::string& text);

private:
	static void on_pause_listener(bool is_paused);
	static inline std::string s_marker_path; // empty before initialize()
	static inline bool s_did_last_session_crash = false;
};

} // namespace hadrix
