// Formats a history for the status report.
#pragma once

#include "framework/runtime/collections/circular_buffer.h"

#include <string>

namespace hadrix {

// Returns the indented heading, then a line for each entry that is not empty, oldest first.
inline std::string history_report(const std::string& heading, const CircularBuffer<std::string>& history)
{
	std::string text = "\t" + heading + "\n";
	for (const std::string& entry : history)
		if (!entry.empty()) text += "\t\t" + entry + "\n";
	return text;
}

} // namespace hadrix
