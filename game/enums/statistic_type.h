// The statistics that achievements and quests measure.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Arranges the currency statistics in blocks: acquired from 200, spent from 300, current from 400
// and maximum from 500. Within a block the premium total comes first, then IAP, Tapjoy and Video
// at +1, +2 and +3, so SpentCurrencyPremiumTapjoy is 302. Soft currency sits at +10 except in the
// last block, where MaxCurrencySoft is 520, so that offset can't be applied throughout.
ENUM(StatisticType, Invalid = -1, CollectedLuckyEvents = 20, AcquiredAnimals = 33,
     AcquiredCurrencyPremium = 200, AcquiredCurrencyPremiumIAP = 201, AcquiredCurrencyPremiumTapjoy = 202,
     AcquiredCurrencyPremiumVideo = 203, AcquiredCurrencySoft = 210, SpentCurrencyPremium = 300,
     SpentCurrencyPremiumIAP = 301, SpentCurrencyPremiumTapjoy = 302, SpentCurrencyPremiumVideo = 303,
     SpentCurrencySoft = 310, CurrentCurrencyPremium = 400, CurrentCurrencyPremiumIAP = 401,
     CurrentCurrencyPremiumTapjoy = 402, CurrentCurrencyPremiumVideo = 403, CurrentCurrencySoft = 410,
     CurrentProfitSoft = 430, MaxCurrencyPremium = 500, MaxCurrencyPremiumIAP = 501,
     MaxCurrencyPremiumTapjoy = 502, MaxCurrencyPremiumVideo = 503, MaxCurrencySoft = 520,
     MaxProfitSoft = 540, NumQuestsComplete = 1000, NumRewards = 1001, NumRewardsWood = 1009,
     NumRewardsStone = 1010, NumRewardsBronze = 1011, NumRewardsSilver = 1012, NumRewardsGold = 1013,
     NumRewardsPlatinum = 1014, NumVideosCompleted = 1050, SecondsInGame = 1100, SecondsSinceInstall = 1101,
     Session = 1102)

} // namespace game
