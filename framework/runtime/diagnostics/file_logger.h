// Plain log files, one for each type of log, with one previous generation each.
#pragma once

#include <string>
#include <vector>

namespace hadrix {

// A type is the name of a file without its ending. Types that are rotated automatically start a new file when
// the old one is full and go on from launch to launch; the others start anew with each launch.
class FileLogger {
public:
	static constexpr const char* LOG_FILE_EXTENSION = ".txt";
	static constexpr const char* LOG_FILE_PREV_POSTFIX = "Prev"; // no type may end so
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
	static std::string get_log(const std::string& file_type, bool previous_file = false); // empty: none
	static void rotate_log(const std::string& file_type);
	static void
	rotate_logs(const std::vector<std::string>& file_types = {}); // without any: all that are there
};

} // namespace hadrix
