// Forwards log calls to the platform's native logger.
#pragma once

#include "framework/runtime/diagnostics/log_level.h"

#include <map>
#include <string>

namespace hadrix {

class LoggerUtilities {
public:
	static void set_log_level(LogLevel level);
	static void log_msg(LogLevel level, const std::string& system, const std::string& message);
	// The tag is put in front of the message unless it is empty.
	static void log_raw(const std::string& message, const std::string& tag, LogLevel level);
	static void update_system_statuses(const std::map<std::string, LogLevel>& systems);
	static void fatal_assert(const std::string& message);
	// The parentheses keep the standard assert macro from expanding here. Callers need them too
	// wherever that macro is visible.
	static void(assert)(bool test_value, const std::string& error_message = {});
};

} // namespace hadrix
