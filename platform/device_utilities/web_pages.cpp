#include "platform/device_utilities/web_pages.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/ui/root.h"

#include <SDL2/SDL_error.h>
#include <SDL2/SDL_misc.h>

namespace platform {

void open_web_page(const std::string& address)
{
	if (!address.starts_with("https://") && !address.starts_with("http://"))
		return engine::log_warning("This is no address of a web page: " + address);
	s_last_web_page = address;
	const auto root = engine::Loop::current().root().in_children<engine::UIRoot>();
	if (root && root->screen() && SDL_OpenURL(address.c_str()) != 0)
		engine::log_warning("The browser does not open " + address + ": " + SDL_GetError());
}

} // namespace platform
