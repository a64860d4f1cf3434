// The map, the first screen.
#pragma once

#include "engine/core/event.h"

namespace game {

class Quest;

class ScreenMap {
public:
	static bool IsLoading() { return false; }
	// Sets out for the world or habitat of a quest, if that is another, and calls once it is there.
	static bool is_moving_to(const Quest& /*quest*/, void (* /*on_arrival*/)()) { return false; }
	static inline engine::Event<> on_screen_map_load_start_event, on_screen_map_load_complete_event;
};

} // namespace game
