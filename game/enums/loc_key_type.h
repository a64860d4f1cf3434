// The roles of a festival's texts.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(LocKeyType, Invalid = -1, CTA = 3200155, CurrencyType = 3212055, Mechanic = 13050055, Title = 20090055)

} // namespace game
