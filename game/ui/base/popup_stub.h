// A popup with nothing in it.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupStub : public PopupBase {
	COMPONENT(PopupStub, PopupBase)
};

} // namespace game
