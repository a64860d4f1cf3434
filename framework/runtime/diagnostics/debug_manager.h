// The framework's log. Each line has a level and the name of the system that wrote it.
#pragma once

#include "engine/core/developer_build.h"
#include "engine/core/event.h"
#include "framework/runtime/diagnostics/log_level.h"

#include <map>
#include <optional>
#include <source_location>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace hadrix {

// A line is logged if it meets both the global minimum level and its system's. A system without a filter
// keeps the global minimum that applied when it first logged, until the filters change.
class DebugManager {
public:
	using Site = std::source_location;
	using Systems = std::map<std::string, hadrix::LogLevel>;
	static constexpr const char* HADRIX_IDENTIFIER = "Hadrix";
	static constexpr const char* DEFAULT_SYSTEM_IDENTIFIER = "Default";
	static constexpr const char* SYSTEM_IDENTIFIER = "Hadrix.DebugManager";
	static constexpr const char* JSON_KEY_ERROR_MESSAGE = "QV_ERROR_MESSAGE";
	static constexpr const char* JSON_KEY_LOG_LEVEL = "QV_LOG_LEVEL";
	static constexpr const char* JSON_KEY_SYSTEM_IDENTIFIER = "QV_SYSTEM_IDENTIFIER";
	static constexpr hadrix::LogLevel DEFAULT_LOG_LEVEL = hadrix::LogLevel::LogNone;
	static constexpr hadrix::LogLevel DEFAULT_STACK_TRACE_MIN_LOG_LEVEL = hadrix::LogLevel::LogError;

	static void initialize(); // later calls do nothing

	// ---- Build and device type
	static bool IsDebugBuild() { return engine::is_developer_build(); }
	static bool IsReleaseBuild() { return !IsDebugBuild(); }
	static bool IsDeveloperDevice()
	{
		return IsDebugBuild() || (s_is_developer_device && s_is_developer_device());
	}
	static inline bool (*s_is_developer_device)() = nullptr; // set by the remote variables

	// ---- Writing, under "Default" or under a system's name
	// True in the players' program: the functions below then write nothing and report no errors. Levels,
	// filters and flags work all the same.
	static inline bool is_logging_left_out = false;
	static void log(hadrix::LogLevel level, const std::string& message, Site site = Site::current())
	{
		log(level, DEFAULT_SYSTEM_IDENTIFIER, message, site);
	}
	static void log(hadrix::LogLevel level, const std::string& system_id, const std::string& message,
	                Site site = Site::current())
	{
		if (!is_logging_left_out) internal_log(level, system_id, message, site);
	}
#define HADRIX_LOG_OPERATION(name, level)                                                                   \
	static void name(const std::string& message, Site site = Site::current())                               \
	{                                                                                                       \
		log(hadrix::LogLevel::level, message, site);                                                        \
	}                                                                                                       \
	static void name(const std::string& system_id, const std::string& message, Site site = Site::current()) \
	{                                                                                                       \
		log(hadrix::LogLevel::level, system_id, message, site);                                             \
	}
	HADRIX_LOG_OPERATION(log_verbose, LogVerbose)
	HADRIX_LOG_OPERATION(log_debug, LogDebug)
	HADRIX_LOG_OPERATION(log_warning, LogWarning)
	HADRIX_LOG_OPERATION(log_error, LogError)
#undef HADRIX_LOG_OPERATION
	// Logs an error if test_value is false.
	static void(assert)(bool test_value, const std::string& error_message, Site site = Site::current());
	// Raised for every line that passes the filters.
	static inline engine::Event<hadrix::LogLevel, const std::string&> OnLogEvent;
	// Each error, even one that the levels filter out: unattended runs and tests fail on these.
	static inline engine::Event<const std::string&> on_error_event;

	// ---- Levels. Lines at or above the stack trace minimum, and engine log entries, include their call
	// site.
	static hadrix::LogLevel LogLevel();
	static void set_LogLevel(hadrix::LogLevel level);
	static hadrix::LogLevel StackTraceMinLogLevel();
	static void set_stack_trace_min_log_level(hadrix::LogLevel log_level);
	static void reset_settings(); // resets both levels to their defaults on the next read
	static inline bool DetailedStackTracesEnabled = false; // adds file and line to call sites

	// ---- Systems. A filter's key is a system name; a leading or trailing "*" is a wildcard.
	static void set_per_system_logging_level(const std::string& system_id, hadrix::LogLevel min_log_level);
	// An empty list removes all filters.
	static void
	set_per_system_logging_level(const std::vector<std::pair<std::string, hadrix::LogLevel>>& systems);
	static void add_logging_system_identifiers(const std::vector<std::string>& new_system_ids);
	// Stores the system's minimum level in log_level. Returns true if the system was newly registered.
	static bool try_add_logging_system_identifier(const std::string& system_id, hadrix::LogLevel& log_level);
	static hadrix::LogLevel check_or_set_system_status(const std::string& system_id);
	static hadrix::LogLevel get_system_min_log_level(const std::string& system_id); // evaluates the filters
	static bool system_string_comparison(std::string_view filtered_system, std::string_view system_id);
	static void update_system_enabled_statuses(const std::vector<std::string>& new_system_ids);
	static void clear_logging_systems() { CurrentSystemStatuses.clear(); }
	static inline Systems SystemFilters;
	static inline Systems CurrentSystemStatuses;

	// ---- Where a line was written: "  hadrix::Metrics::track_event in metrics.cpp:12\n",
	// "Metrics::track_event"
	static std::string get_current_stack_trace(const Site& site);
	static std::string get_qualified_function_name(const Site& site);
	static std::string get_function_name(const Site& site);

	// Handles the native logger's report of a usage error, given as a JSON object.
	static void process_native_log_android(const std::string& native_log_json);

private:
	static void internal_log(hadrix::LogLevel level, const std::string& system_id, const std::string& message,
	                         const Site& site);
	static inline std::optional<hadrix::LogLevel> s_log_level;
	static inline std::optional<hadrix::LogLevel> s_stack_trace_min_log_level;
	static inline bool s_initialized = false;
};

} // namespace hadrix
