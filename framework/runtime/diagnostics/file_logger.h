// Plain log files, one for each type of log, with one previous generation each.
#pragma once

#include <string>
#include <vector>

namespace hadrix {

// A log type is a file name without its extension. Auto-rotating types persist across launches and start a
// new file at FILE_SIZE_LIMIT bytes; other types start a new file at each launch.
class FileLogger {
public:
	static constexpr const char* LOG_FILE_EXTENSION = ".txt";
	static constexpr const char* LOG_FILE_PREV_POSTFIX = "Prev"; // a log type must not end in this
	static constexpr const char* LOG_FILE_PREV_EXTENSION = "Prev.txt";
	static constexpr const char* SAVE_KEY_ROTATING_LOGS = "Hadrix::FileLogger::RotatingFileTypes";
	static constexpr const char* SAVE_KEY_ROTATING_LOGS_UNIT_TEST =
	    "Hadrix::FileLoggerUnitTest::RotatingFileTypes";
	static constexpr const char* DEFAULT_FILE_NAME = "Hadrix.FileLog";
	static constexpr int64_t FILE_SIZE_LIMIT = 2'500'000;

	static std::string LogPath(); // ends in "/"
	static const std::vector<std::string>& AutoRotateLogTypes();
	static const char* AutoRotateTypesSaveKey();
	static void set_log_rotation_type(const std::string& file_type, bool manual);
	static void unload_log_rotation_types(bool clear_pref);

	static void log(const std::string& message, const std::string& file_type = DEFAULT_FILE_NAME);
	// Returns the log file's path, or an empty string if the file does not exist.
	static std::string get_log(const std::string& file_type, bool previous_file = false);
	static void rotate_log(const std::string& file_type);
	// Rotates the given log types; an empty list rotates all existing logs.
	static void rotate_logs(const std::vector<std::string>& file_types = {});
};

} // namespace hadrix
