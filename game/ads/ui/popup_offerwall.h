// The popup that reports the result of an offerwall offer.
#pragma once

#include "game/enums/incent_type.h"

namespace game {

// Placeholder: the popup and its pending state are not implemented.
class PopupOfferwall {
public:
	CLASS_ENUM(State, Invalid = -1, Failed, Points, Pending)
	static void set_pending(IncentType, State) {}
	static void clear_pending() {}
};

} // namespace game
