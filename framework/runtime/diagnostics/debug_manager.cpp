#include "framework/runtime/diagnostics/debug_manager.h"

#include "engine/core/log.h"
#include "engine/values/number_text.h"
#include "framework/runtime/diagnostics/logger_utilities.h"
#include "framework/runtime/diagnostics/qv_native_logger_android_callback.h"
#include "framework/runtime/text/mini_json_extensions.h"

namespace hadrix {

using Level = LogLevel;

void DebugManager::initialize()
{
	if (s_initialized) return;
	QVNativeLoggerAndroidCallback::NativeLogicErrorLog.add<&DebugManager::process_native_log_android>();
	s_initialized = true;
}

void DebugManager::internal_log(Level level, const std::string& given_system_id, const std::string& message,
                                const Site& site)
{
	const std::string& system_id = given_system_id.empty() ? DEFAULT_SYSTEM_IDENTIFIER : given_system_id;
	if (level == Level::LogError) on_error_event(system_id + ": " + message);
	const Level system_minimum = check_or_set_system_status(system_id);
	if (!passes(level, LogLevel()) || !passes(level, system_minimum)) return;
	std::string text = message;
	if (passes(level, StackTraceMinLogLevel()))
		text += "\n" + (DetailedStackTracesEnabled ? get_current_stack_trace(site)
		                                           : get_qualified_function_name(site));
	OnLogEvent(level, text);
	LoggerUtilities::log_msg(level, system_id, text);
}

void(DebugManager::assert)(bool test_value, const std::string& error_message, Site site)
{
	if (!test_value) log(Level::LogError, error_message, site);
}

// ---- Levels

Level DebugManager::LogLevel()
{
	if (!s_log_level) set_LogLevel(DEFAULT_LOG_LEVEL);
	return *s_log_level;
}

void DebugManager::set_LogLevel(Level level)
{
	s_log_level = level;
	LoggerUtilities::set_log_level(level);
}

Level DebugManager::StackTraceMinLogLevel()
{
	if (!s_stack_trace_min_log_level) set_stack_trace_min_log_level(DEFAULT_STACK_TRACE_MIN_LOG_LEVEL);
	return *s_stack_trace_min_log_level;
}

void DebugManager::set_stack_trace_min_log_level(Level log_level)
{
	s_stack_trace_min_log_level = log_level;
	engine::set_traced(engine::LogKind::Message, passes(Level::LogDebug, log_level));
	engine::set_traced(engine::LogKind::Warning, passes(Level::LogWarning, log_level));
	engine::set_traced(engine::LogKind::Error, passes(Level::LogError, log_level));
}

void DebugManager::reset_settings()
{
	s_log_level.reset();
	s_stack_trace_min_log_level.reset();
}

// ---- Systems

void DebugManager::set_per_system_logging_level(const std::string& system_id, Level min_log_level)
{
	if (!system_id.empty()) set_per_system_logging_level({{system_id, min_log_level}});
}

void DebugManager::set_per_system_logging_level(const std::vector<std::pair<std::string, Level>>& systems)
{
	if (systems.empty()) SystemFilters.clear();
	std::vector<std::string> system_ids;
	for (const auto& [system_id, level] : systems) {
		if (!system_id.empty()) SystemFilters[system_id] = level;
		system_ids.push_back(system_id);
	}
	update_system_enabled_statuses(system_ids);
}

void DebugManager::add_logging_system_identifiers(const std::vector<std::string>& new_system_ids)
{
	Level unused;
	for (const std::string& system_id : new_system_ids) try_add_logging_system_identifier(system_id, unused);
}

bool DebugManager::try_add_logging_system_identifier(const std::string& system_id, Level& log_level)
{
	const auto known = CurrentSystemStatuses.find(system_id);
	if (known != CurrentSystemStatuses.end()) {
		log_level = known->second;
		return false;
	}
	log_level = system_id.empty() ? LogLevel() : get_system_min_log_level(system_id);
	if (system_id.empty() || system_id.starts_with('*') || system_id.ends_with('*')) return false;
	CurrentSystemStatuses[system_id] = log_level;
	LoggerUtilities::update_system_statuses(SystemFilters);
	return true;
}

Level DebugManager::check_or_set_system_status(const std::string& system_id)
{
	Level level;
	try_add_logging_system_identifier(system_id, level);
	return level;
}

Level DebugManager::get_system_min_log_level(const std::string& system_id)
{
	const auto exact = SystemFilters.find(system_id);
	if (exact != SystemFilters.end()) return exact->second;
	for (const auto& [key, level] : SystemFilters)
		if (system_string_comparison(key, system_id)) return level;
	return LogLevel();
}

bool DebugManager::system_string_comparison(std::string_view filtered_system, std::string_view system_id)
{
	const bool is_end = filtered_system.starts_with('*'), is_start = filtered_system.ends_with('*');
	const size_t first = filtered_system.find_first_not_of('*');
	if (first == filtered_system.npos) return is_end || system_id.empty();
	const std::string_view part =
	    filtered_system.substr(first, filtered_system.find_last_not_of('*') + 1 - first);
	if (is_start && is_end) return system_id.find(part) != system_id.npos;
	if (is_end) return system_id.ends_with(part);
	return is_start ? system_id.starts_with(part) : system_id == part;
}

void DebugManager::update_system_enabled_statuses(const std::vector<std::string>& new_system_ids)
{
	for (auto& [system_id, level] : CurrentSystemStatuses) level = get_system_min_log_level(system_id);
	add_logging_system_identifiers(new_system_ids);
	LoggerUtilities::update_system_statuses(SystemFilters);
}

// ---- Call sites

std::string DebugManager::get_current_stack_trace(const Site& site)
{
	return "  " + engine::describe(site) + "\n";
}

// Returns the trailing components of the function's qualified name.
static std::string end_of_name(const DebugManager::Site& site, int names)
{
	const std::string place = engine::describe(site), name = place.substr(0, place.find(" in "));
	size_t start = name.size() + 2;
	while (names-- > 0 && start != name.npos && start > 2) start = name.rfind("::", start - 3);
	return start == name.npos ? name : name.substr(start + 2);
}

std::string DebugManager::get_qualified_function_name(const Site& site) { return end_of_name(site, 2); }
std::string DebugManager::get_function_name(const Site& site) { return end_of_name(site, 1); }

// ---- Reports of the device's log

void DebugManager::process_native_log_android(const std::string& native_log_json)
{
	const engine::Value report = JSONUtility::decode_json(native_log_json);
	const std::string message = report[JSON_KEY_ERROR_MESSAGE].get_or(std::string());
	if (message.empty()) return;
	const Level level = Level(engine::parse_int(report[JSON_KEY_LOG_LEVEL].text()).value_or(0));
	const bool has_level = level != Level::LogNone && engine::is_declared(level);
	log(has_level ? level : Level::LogError, report[JSON_KEY_SYSTEM_IDENTIFIER].text(), message);
}

} // namespace hadrix
