// The game rules that perks modify.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Gives each modifiable rule its own widely spaced number, rising in the order listed. Offline
// profit is a separate rule (16000000) and not a variant of AnimalProfit (14000000), so each is
// looked up by its own member.
ENUM(PerkType, Invalid = -1, AnimalMaturation = 12000000, AnimalProfit = 14000000,
     AnimalProfitOffline = 16000000, BoardSocket = 21900000, CandyBoxLevel = 35000000,
     CandySpawnTime = 37500000, EggChance = 52500000, EggIncubationDuration = 57500000, EggRarity = 58000000,
     EggSpawnCooldown = 58500000, FacebookRewardKey = 65000000, LuckyEventAmount = 121000000,
     LuckyEventDuration = 122000000, PriceProduct = 165000000, RewardCurrency = 180503060,
     TournamentRewardKey = 205000000)

} // namespace game
