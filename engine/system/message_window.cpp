/*
 * Shows an information box through SDL and returns the same way whether or not it appeared.
 */
#include "engine/system/message_window.h"

#include <SDL2/SDL_messagebox.h>

namespace engine {

void show_message_window(const std::string& title, const std::string& text)
{
	SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), /*window=*/nullptr);
}

} // namespace engine
