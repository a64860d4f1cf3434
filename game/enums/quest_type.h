// What a quest asks for.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the goals in rising order as listed, keeping broad and narrow ones apart: LuckyEvent
// (12050000) and LuckyEventBoost (12050400) are separate types, as are Product (16180000) and
// ProductShop (16180190), so neither value implies the other.
ENUM(QuestType, Invalid = -1, AnimalEvolve = 1010550, AnimalRename = 1011800, AcquireAnimal = 1030100,
     AcquireCurrency = 1030300, AcquireReward = 1031800, EggAccelerate = 5070100, EggHatch = 5070800,
     Incent = 9140000, LuckyEvent = 12050000, LuckyEventBoost = 12050400, MergeCandy = 13050301,
     MergeCombo = 13050315, Product = 16180000, ProductShop = 16180190, ProfitBoostActivated = 16180201,
     ProfitBoostUpgraded = 16180221, QuestCompleted = 17050300, ShowScreenAnimalInventory = 19081901,
     ShowScreenShop = 19081919, SpendCurrency = 19160300, TournamentEnroll = 20050000)

} // namespace game
