// The kinds of coupon offer.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CouponType, Invalid = -1, BOGO, Discount)

} // namespace game
