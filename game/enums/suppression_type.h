// How an alert badge is suppressed.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(SuppressionType, Invalid = -1, Cooldown, Session)

} // namespace game
