// Base of the short notices at the edge.
#pragma once

#include "engine/core/event.h"

namespace game {

class ToastBase {
public:
	static inline engine::Event<ToastBase*> on_toast_tweens_dismiss_event;
};

} // namespace game
