// Gems by subscription.
#pragma once

#include "engine/core/event.h"

namespace game {

class ProductSubscription {
public:
	static inline engine::Event<> on_product_subscription_purchased_event;
};

} // namespace game
