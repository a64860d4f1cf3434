// A fly-off that is defined by its template alone.
#pragma once

#include "game/hud/flyoffs/flyoff_base.h"

namespace game {

class FlyoffStub : public FlyoffBase {
	COMPONENT(FlyoffStub, FlyoffBase)
};

} // namespace game
