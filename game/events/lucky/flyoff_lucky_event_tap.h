// A balloon that rises through the habitat during the AnimalProfit lucky event.
#pragma once

#include "game/hud/flyoffs/flyoff_base.h"

namespace game {

// Placeholder: the tap, its reward and the template.
class FlyoffLuckyEventTap : public FlyoffBase {
	COMPONENT(FlyoffLuckyEventTap, FlyoffBase)
};

} // namespace game
