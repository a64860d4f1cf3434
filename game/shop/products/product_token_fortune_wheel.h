// Spins of the wheel of fortune.
#pragma once

#include "engine/core/event.h"

namespace game {

class ProductTokenFortuneWheel {
public:
	static inline engine::Event<> on_product_token_fortune_wheel_purchased_event;
};

} // namespace game
