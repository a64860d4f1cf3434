/*
 * Appends timestamped entries to one text file per log type, and on rotation moves that file aside
 * as the previous generation. log() checks the size first: types on the auto-rotate list are
 * rotated there, while others only cause a warning and wait for rotate_log() or rotate_logs(). The
 * list is cached in s_auto_rotate_log_types, filled from the preferences on first use and saved
 * when it changes. Folder and preference key both switch during unit tests, which keeps test logs
 * apart.
 */
#include "framework/runtime/diagnostics/file_logger.h"

#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/device/qv_device_permissions.h"
#include "framework/runtime/diagnostics/logger_utilities.h"
#include "framework/runtime/lifecycle/unit_test_mode.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/runtime/numbers/qv_date_time.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <optional>

namespace hadrix {

// No value means not read yet, while an empty list means that nothing was saved. The cache does
// not record which key it came from, so unload_log_rotation_types() has to be called when unit
// testing starts or ends.
static std::optional<std::vector<std::string>> s_auto_rotate_log_types;

static void tell(LogLevel level, const std::string& message)
{
	LoggerUtilities::log_msg(level, "Default", message);
}

static bool is_previous(const std::string& file_type)
{
	return file_type.ends_with(FileLogger::LOG_FILE_PREV_POSTFIX);
}

static std::string current_file(const std::string& file_type)
{
	return FileLogger::LogPath() + file_type + FileLogger::LOG_FILE_EXTENSION;
}

static std::string previous_file_of(const std::string& file_type)
{
	return FileLogger::LogPath() + file_type + FileLogger::LOG_FILE_PREV_EXTENSION;
}

static std::string find_log_folder()
{
	if (!QVDevicePermissions::is_permission_granted(DevicePermissions::WRITE_EXTERNAL_STORAGE))
		return engine::data_folder() + "/FileLogs/";
	const AppInfo* const app = AppInfo::Instance();
	return "/sdcard/Quorvane/" + (app ? app->ProductName() : std::string()) + "/FileLogs/";
}

std::string FileLogger::LogPath()
{
	// The folder is chosen once, so a storage permission granted later does not move the logs
	// until the next launch. The unit test state is checked on every call.
	static const std::string s_log_path = find_log_folder();
	return UnitTestManager::IsUnitTestingActive() ? s_log_path + "UnitTests/" : s_log_path;
}

const char* FileLogger::AutoRotateTypesSaveKey()
{
	return UnitTestManager::IsUnitTestingActive() ? SAVE_KEY_ROTATING_LOGS_UNIT_TEST : SAVE_KEY_ROTATING_LOGS;
}

const std::vector<std::string>& FileLogger::AutoRotateLogTypes()
{
	if (s_auto_rotate_log_types) return *s_auto_rotate_log_types;
	s_auto_rotate_log_types.emplace();
	const std::string record = engine::Preferences::get_string(AutoRotateTypesSaveKey());
	for (std::string_view rest = record; !rest.empty();)
		s_auto_rotate_log_types->emplace_back(engine::next_entry(rest));
	return *s_auto_rotate_log_types;
}

void FileLogger::set_log_rotation_type(const std::string& file_type, bool manual)
{
	std::vector<std::string> types = AutoRotateLogTypes();
	const auto listed = std::ranges::find(types, file_type);
	// Nothing to do if the type is already in the wanted state: manual and not listed, or
	// automatic and listed.
	if (file_type.empty() || manual == (listed == types.end())) return;
	if (manual)
		types.erase(listed);
	else
		types.push_back(file_type);

	// Types are joined with commas, as in "A,B", so the name of a type must not contain one.
	std::string record;
	for (const std::string& type : types) record += (record.empty() ? "" : ",") + type;
	engine::Preferences::set_string(AutoRotateTypesSaveKey(), record);
	s_auto_rotate_log_types = std::move(types);
}

void FileLogger::unload_log_rotation_types(bool clear_pref)
{
	s_auto_rotate_log_types.reset();
	if (clear_pref) engine::Preferences::remove(AutoRotateTypesSaveKey());
}

static void make_room(const std::string& file_type)
{
	// The size is checked before the entry is added, so a file can pass the limit by one entry: at
	// 2,499,999 bytes it still takes a whole entry and is rotated by the next call.
	if (engine::file_size(current_file(file_type)) < FileLogger::FILE_SIZE_LIMIT) return;
	if (std::ranges::count(FileLogger::AutoRotateLogTypes(), file_type))
		FileLogger::rotate_log(file_type);
	else
		tell(LogLevel::LogWarning,
		     "FileLogger: log: " + file_type +
		         " file is larger than the normal 2.5mb limit. May want to rotate logs more often or change "
		         "rotation type to size based automatic.");
}

void FileLogger::log(const std::string& message, const std::string& file_type)
{
	// A type "APrev" would write to APrev.txt, which is where the previous generation of "A" is
	// kept.
	if (is_previous(file_type))
		return tell(LogLevel::LogError, "FileLogger: log: cannot log file: " + file_type +
		                                    ".  File types cannot end with \"Prev\"");
	make_room(file_type);
	const std::string entry =
	    "[" + DateTimeUtilities::to_short_long_string(QVDateTime::Now()) + "]\n" + message + "\n\n";
	if (!engine::append_to_file(current_file(file_type), entry))
		tell(LogLevel::LogError, std::string("FileLogger: log: Failed to write log: ") +
		                             std::strerror(errno) + " for file: " + current_file(file_type));
}

std::string FileLogger::get_log(const std::string& file_type, bool previous_file)
{
	const std::string path = previous_file ? previous_file_of(file_type) : current_file(file_type);
	return engine::file_exists(path) ? path : std::string();
}

void FileLogger::rotate_log(const std::string& file_type)
{
	if (is_previous(file_type)) return;
	const std::string current = current_file(file_type), previous = previous_file_of(file_type);
	// Without a current file nothing was logged since the last rotation, so the old generation is
	// deleted; otherwise it would pass for the latest one.
	const bool is_done = engine::file_exists(current) ? engine::move_file(current, previous)
	                                                  : engine::delete_recursively(previous);
	if (!is_done)
		tell(LogLevel::LogError,
		     std::string("FileLogger: rotate_log: Failed to cache previous log: ") + std::strerror(errno));
}

void FileLogger::rotate_logs(const std::vector<std::string>& file_types)
{
	for (const std::string& file_type : file_types) rotate_log(file_type);
	if (!file_types.empty()) return;
	tell(LogLevel::LogDebug, "FileLogger: rotate_logs: no files specified, rotating all present logs.");
	for (const engine::FolderEntry& file : engine::list_folder(LogPath())) {
		// Cuts at the last dot because a type may contain dots itself: "Hadrix.FileLog.txt" gives
		// "Hadrix.FileLog". A previous generation gives a name ending in "Prev", which
		// rotate_log() ignores.
		const std::string file_type = file.name.substr(0, file.name.rfind('.'));
		if (!file.is_folder && !std::ranges::count(AutoRotateLogTypes(), file_type)) rotate_log(file_type);
	}
}

} // namespace hadrix
