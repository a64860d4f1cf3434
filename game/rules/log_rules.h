// The engine's kind of log message for each of the framework's log levels.
#pragma once

#include "framework/runtime/diagnostics/error_display.h"

namespace game::EnumHelper {

inline engine::LogKind get_log_type(hadrix::LogLevel log_level)
{
	return hadrix::ErrorDisplay::get_log_type(log_level);
}

} // namespace game::EnumHelper
