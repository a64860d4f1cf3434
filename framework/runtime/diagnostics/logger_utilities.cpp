/*
 * Calls fetch the native logger through plugin(), which initialises it on first use, and pass log
 * levels on as integers. Reports travel the other way: the callback object handed to the logger
 * hops to the main thread and raises NativeLogicErrorLog there.
 */
#include "framework/runtime/diagnostics/logger_utilities.h"

#include "engine/core/main_thread.h"
#include "framework/runtime/diagnostics/qv_native_logger_android_callback.h"

#include <vector>

namespace hadrix {

static platform::NativeLogger& plugin()
{
	// The static's initialiser runs once, even if several threads log first at the same time, so
	// the callback is in place before plugin() returns the logger.
	static const bool s_initialized = [] {
		platform::NativeLogger::instance().initialize(std::make_shared<QVNativeLoggerAndroidCallback>());
		return true;
	}();
	(void)s_initialized;
	return platform::NativeLogger::instance();
}

void QVNativeLoggerAndroidCallback::native_logic_error_log_callback(const std::string& native_log_json)
{
	// Captures the string by value, because the caller's reference may be gone when the main
	// thread runs the lambda.
	engine::call_on_main_thread([=] { NativeLogicErrorLog(native_log_json); });
}

void LoggerUtilities::set_log_level(LogLevel level) { plugin().set_log_level(int32_t(level)); }

void LoggerUtilities::log_msg(LogLevel level, const std::string& system, const std::string& message)
{
	plugin().log_msg_from_game(int32_t(level), system, message);
}

void LoggerUtilities::log_raw(const std::string& message, const std::string& tag, LogLevel level)
{
	// Tag "Net" and message "up" give the text "Net: up"; the tag is also passed separately.
	plugin().log_raw(int32_t(level), tag.empty() ? message : tag + ": " + message, tag);
}

void LoggerUtilities::update_system_statuses(const std::map<std::string, LogLevel>& systems)
{
	// Parallel lists: entry i of both belongs to the same system.
	std::vector<std::string> system_ids, log_levels;
	for (const auto& [system, level] : systems) {
		system_ids.push_back(system);
		log_levels.push_back(std::to_string(int32_t(level)));
	}
	plugin().update_system_statuses(system_ids, log_levels);
}

void LoggerUtilities::fatal_assert(const std::string& message) { plugin().fatal_assert(message); }

void(LoggerUtilities::assert)(bool test_value, const std::string& error_message)
{
	if (test_value) return;
	const std::string message = error_message.empty() ? "Debug Assertion Failed!" : error_message;
	log_msg(LogLevel::LogError, "LoggerUtilities", message);
	fatal_assert(message);
}

} // namespace hadrix
