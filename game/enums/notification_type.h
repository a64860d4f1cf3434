// The reminders that the device shows while the game is closed.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(NotificationType, Invalid = -1, BoardFull = 25050001, DailyReward = 40118050, EggReadyToHatch = 55033001,
     OfflineSecondsCap = 150619555, PlayerLapsed = 165050001, ProductRewardFree = 167550000,
     QuestExpiring = 170505001, QuestRefresh = 170518001)

} // namespace game
