// Messages of the device to the scene: how plugins answer what takes a while.
#pragma once

#include <string>

namespace platform {

// From any thread. At the start of the next frame, the scene object of that name runs the action on the first
// of its components that has it. Without such an object the message is lost.
void send_native_message(std::string object_name, std::string action, std::string argument);

} // namespace platform
