#include "engine/system/browser.h"

#include "engine/core/log.h"

#include <SDL2/SDL_error.h>
#include <SDL2/SDL_misc.h>

namespace engine {

void open_in_browser(const std::string& address)
{
	if (SDL_OpenURL(address.c_str()) != 0)
		log_warning("The browser does not open " + address + ": " + SDL_GetError());
}

} // namespace engine
