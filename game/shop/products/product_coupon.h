// A product at a lower price for a while.
#pragma once

#include "engine/core/event.h"

namespace game {

class ProductCoupon {
public:
	static inline engine::Event<> on_product_coupon_start_event;
};

} // namespace game
