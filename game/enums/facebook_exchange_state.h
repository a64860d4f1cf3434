// The state of an entry in the social exchange.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(FacebookExchangeState, Invalid = -1, Accept, Request, Send)

} // namespace game
