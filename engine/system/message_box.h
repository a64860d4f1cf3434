// A message in a window of the desktop's own, for when the game cannot draw one.
#pragma once

#include <string>

namespace engine {

// Returns when the player has closed it; without a display, at once.
void show_message_box(const std::string& title, const std::string& message);

} // namespace engine
