// Offers to invite Facebook friends to the game.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupFacebookInvite : public PopupBase {
	COMPONENT(PopupFacebookInvite, PopupBase)
	ACTIONS(on_facebook_invite_click)

	void on_facebook_invite_click(); // leaves the popup open
};

} // namespace game
