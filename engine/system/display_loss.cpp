#include "engine/system/display_loss.h"

#include "engine/core/main_thread.h"

#include <cstdlib>
#include <dlfcn.h>

namespace engine {

static void (*s_save)() = nullptr;

static int on_display_lost(void* /*display*/)
{
	if (is_main_thread()) s_save();
	std::_Exit(EXIT_FAILURE); // exit() would call destructors that use the display.
}

void call_when_display_is_lost(void (*save)())
{
	s_save = save;
	// SDL has loaded Xlib if it uses it.
	void* const xlib = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
	void* const set_handler = xlib ? dlsym(xlib, "XSetIOErrorHandler") : nullptr;
	using Handler = int (*)(void* display);
	if (set_handler) reinterpret_cast<Handler (*)(Handler)>(set_handler)(&on_display_lost);
}

} // namespace engine
