// Fly-offs for short texts that rise or sink. The direction and the style come from their templates.
#pragma once

#include "game/hud/flyoffs/flyoff_vertical.h"

namespace game {

class FlyoffTextUp : public FlyoffVertical {
	COMPONENT(FlyoffTextUp, FlyoffVertical)
};

class FlyoffTextDown : public FlyoffVertical {
	COMPONENT(FlyoffTextDown, FlyoffVertical)
};

// Praise for a long combo of merges.
class FlyoffMergeCombo : public FlyoffVertical {
	COMPONENT(FlyoffMergeCombo, FlyoffVertical)
};

} // namespace game
