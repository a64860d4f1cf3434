// Base of all popups.
#pragma once

#include "engine/core/event.h"

namespace game {

class PopupBase {
public:
	static inline engine::Event<> on_popup_dismiss_event;
};

} // namespace game
