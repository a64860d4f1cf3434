// A screen with nothing in it.
#pragma once

#include "game/ui/base/screen_base.h"

namespace game {

class ScreenStub : public ScreenBase {
	COMPONENT(ScreenStub, ScreenBase)
};

} // namespace game
