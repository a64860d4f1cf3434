// Lets the player choose between entering with Facebook and as a guest. Dormant.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupTournamentLogin : public PopupBase {
	COMPONENT(PopupTournamentLogin, PopupBase)
	ACTIONS(on_facebook_click, on_guest_click)

	void on_facebook_click();
	void on_guest_click();
};

} // namespace game
