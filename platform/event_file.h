// What outside services are told, written to files beside the framework's logs for whoever wants to read it.
#pragma once

#include "engine/core/value.h"

#include <string>

namespace platform {

inline bool s_are_events_written = true; // off when $TALLOWICK_EVENTS is "off"

// Appends a line to the service's file: "FileLogs/Leanplum.txt" in the data folder.
void write_event(const std::string& service, const char* method, const engine::ValueList& arguments);

} // namespace platform
