// What happens when the display goes away, as at the end of a desktop session.
#pragma once

namespace engine {

// Calls `save` on the main thread once the X server is gone, and then ends the program, because Xlib does not
// let it go on. Call this while a window is open. The loss of a Wayland display arrives as a request to quit.
void call_when_display_is_lost(void (*save)());

} // namespace engine
