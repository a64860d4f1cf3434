// How an offer has ended.
#pragma once

#include "game/enums/incent_type.h"

namespace game {

class PopupOfferwall {
public:
	enum class State { Invalid = -1, Failed, Points };
	static void set_pending(IncentType, State) {}
	static void clear_pending() {}
};

} // namespace game
