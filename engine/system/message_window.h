// Shows a message in a small window of its own, for a program that cannot open its own window.
#pragma once

#include <string>

namespace engine {

// Returns when the player has closed the window, or at once if there is no display to open it on.
void show_message_window(const std::string& title, const std::string& text);

} // namespace engine
