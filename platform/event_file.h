// Logs calls to outside services to files next to the framework's logs.
#pragma once

#include "engine/core/value.h"

#include <string>

namespace platform {

inline bool s_are_events_written = true; // off when $TALLOWICK_EVENTS is "off"

// Appends a line to the service's file: "FileLogs/Leanplum.txt" in the data folder.
void write_event(const std::string& service, const char* method, const engine::ValueList& arguments);

} // namespace platform
