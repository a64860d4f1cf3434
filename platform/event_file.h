// Logs calls to outside services to files next to the framework's logs.
#pragma once

#include "engine/values/value.h"

#include <cstdint>
#include <string>

namespace platform {

constexpr int64_t EVENT_FILE_MAX_BYTES = 1 << 20;

inline bool s_are_events_written = true; // off when $TALLOWICK_EVENTS is "off"

// Appends a line to the service's file: "FileLogs/Leanplum.txt" in the data folder. A full file replaces
// "LeanplumPrev.txt", and so does that of the last run at each start, because the framework rotates all files
// of that folder. So a service keeps at most two. engine::DiskQueue does the writing.
void write_event(const std::string& service, const char* method, const engine::ValueList& arguments);

} // namespace platform
