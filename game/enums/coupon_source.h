// What triggered a coupon offer.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CouponSource, Invalid = -1, Animal, Debug, IAP, Reward)

} // namespace game
