// The mouse cursor shown while the game is busy.
#pragma once

namespace engine {

void show_busy_cursor(bool is_busy); // nothing happens without a window

} // namespace engine
