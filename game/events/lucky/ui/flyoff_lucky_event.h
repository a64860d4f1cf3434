// Fly-offs of the lucky events that differ only in their templates.
#pragma once

#include "game/hud/flyoffs/flyoff_texts.h"

namespace game {

class FlyoffLuckyEvent : public FlyoffBase {
	COMPONENT(FlyoffLuckyEvent, FlyoffBase)
};

// A box that the timer sends to the board.
class FlyoffLuckyEventBox_00 : public FlyoffBase {
	COMPONENT(FlyoffLuckyEventBox_00, FlyoffBase)
};

// A box that a quick buy sends to the board.
class FlyoffLuckyEventBox_01 : public FlyoffBase {
	COMPONENT(FlyoffLuckyEventBox_01, FlyoffBase)
};

class FlyoffTextUpLuckyEvent : public FlyoffTextUp {
	COMPONENT(FlyoffTextUpLuckyEvent, FlyoffTextUp)
};

} // namespace game
