// The pointer that says that the player has to wait.
#pragma once

namespace engine {

void show_busy_cursor(bool is_busy); // nothing happens without a window

} // namespace engine
