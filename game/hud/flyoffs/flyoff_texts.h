// Short texts that rise or sink.
#pragma once

#include "game/hud/flyoffs/flyoff_base.h"

namespace game {

// Straight up or down from its start.
class FlyoffVertical : public FlyoffBase {
	COMPONENT(FlyoffVertical, FlyoffBase)
};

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
