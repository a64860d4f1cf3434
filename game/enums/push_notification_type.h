// The messages that the server pushes.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(PushNotificationType, Invalid = -1, ChurnIncentivized, ChurnSale, ChurnSocial, ChurnStandard,
     PremiumSale, PremiumRefund, EventCTA, EventStart, EventWarning, VersionUpdate)

} // namespace game
