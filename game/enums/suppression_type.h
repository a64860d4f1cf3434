// How an alert badge is suppressed.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(SuppressionType, Invalid = -1, Cooldown, Session)

} // namespace game
