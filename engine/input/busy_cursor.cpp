#include "engine/input/busy_cursor.h"

#include <SDL.h>

namespace engine {

void show_busy_cursor(bool is_busy)
{
	if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
	static SDL_Cursor* const s_busy = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_WAITARROW);
	SDL_Cursor* const cursor = is_busy ? s_busy : SDL_GetDefaultCursor();
	if (cursor) SDL_SetCursor(cursor);
}

} // namespace engine
