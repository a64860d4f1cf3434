// Severity of a log line. As a minimum level, LogNone silences everything.
#pragma once

#include "engine/values/enum.h"

namespace hadrix {

ENUM(LogLevel, LogNone = 0, LogVerbose = 1, LogDebug = 2, LogWarning = 3, LogError = 4)

inline bool passes(LogLevel level, LogLevel minimum)
{
	return minimum != LogLevel::LogNone && level >= minimum;
}

} // namespace hadrix
