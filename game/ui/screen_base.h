// Base of all screens.
#pragma once

#include "engine/core/event.h"

namespace game {

class ScreenBase {
public:
	static inline engine::Event<> on_screen_show_event;
};

} // namespace game
