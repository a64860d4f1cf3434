/*
 * Shows a blocking error box through SDL without a parent window, and logs SDL's reason if that
 * fails.
 */
#include "engine/system/message_box.h"

#include "engine/core/log.h"

#include <SDL2/SDL_error.h>
#include <SDL2/SDL_messagebox.h>

namespace engine {

void show_message_box(const std::string& title, const std::string& message)
{
	if (SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), message.c_str(), nullptr) != 0)
		log_warning("No message can be shown: " + std::string(SDL_GetError()));
}

} // namespace engine
