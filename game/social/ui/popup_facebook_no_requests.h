// Says that the inbox is empty, and offers to ask friends for keys.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupFacebookNoRequests : public PopupBase {
	COMPONENT(PopupFacebookNoRequests, PopupBase)
	ACTIONS(on_facebook_request_click)

	void on_facebook_request_click();
};

} // namespace game
