// The features of the game that player levels unlock.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(SystemType, Invalid = -1, AnimalEvolution = 1140555, AnimalGacha = 1140755, Eggs = 5072255,
     Festivals = 6052255, FortuneWheel = 6152355, LuckyEvents = 12210555, MergeCombo = 12050355,
     ProductCandy = 16180355, ProductCandyQueue = 16180366, QuestSocket_00 = 17052020,
     QuestSocket_01 = 17052021, QuestSocket_02 = 17052022, Quests = 17052055, RandomCandy = 18010355,
     Rewards = 18055555, Shop = 19082255, ShopLevelUp = 19082266)

} // namespace game
