// Messages from platform plugins to scene objects, used to deliver asynchronous results.
#pragma once

#include <string>

namespace platform {

// Thread-safe. At the start of the next frame, runs the action on the first component of the named object
// that has it. The message is dropped if there is no such object.
void send_native_message(std::string object_name, std::string action, std::string argument);

} // namespace platform
