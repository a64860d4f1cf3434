// Confirms a Facebook login, then closes by itself.
#pragma once

#include "game/ui/base/popup_timed.h"

namespace game {

class PopupFacebookConnected : public PopupTimed {
	COMPONENT(PopupFacebookConnected, PopupTimed)
};

} // namespace game
