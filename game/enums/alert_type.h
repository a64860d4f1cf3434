// The kinds of alert badge.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Each entry has its number written out, so a new one can take a gap without shifting the others.
// The numbers rise through the list, and related kinds sit together, as with AnimalGacha at 110
// and its three tiers at 111 to 113.
ENUM(AlertType, Invalid = -1, Achievements = 100, AnimalEvolve = 108, AnimalGacha = 110,
     AnimalGachaBronze = 111, AnimalGachaSilver = 112, AnimalGachaGold = 113, AnimalNew = 120,
     FacebookRequests = 600, Festival = 620, FortuneWheel = 630, FortuneWheelVideo = 631,
     HabitatAcquired = 800, IronSourcePoints = 900, ProfitBoost = 1650, ProductAnimal = 1660,
     ProductCandy = 1670, ProductCandyVideoFree = 1675, ProductPack = 1693, ProductRewardBundle = 1697,
     QuestProgress = 1710, QuestReward = 1711, QueueCandy = 1730, QueueEgg = 1735, QuickBuyIncrement = 1760,
     Reward = 1800, TapjoyIncent = 2000, TapjoyPoints = 2001, TournamentFriendIndex = 2050,
     TournamentPercentile = 2051, VideoEvent = 2200, VideoIncent = 2230, VIP = 2250)

} // namespace game
