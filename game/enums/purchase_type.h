// How a purchase is paid.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(PurchaseType, Invalid = -1, Debug, Default, Free, Sale, Token, UnitTest, Video)

} // namespace game
