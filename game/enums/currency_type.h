// What the wallet counts.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the currencies explicitly, with the premium currency's origins right behind it: Premium
// is 1650, and IAP, Tapjoy and Video follow as 1651 to 1653. Treat, at 2018050120, still fits a
// signed 32-bit integer.
ENUM(CurrencyType, Invalid = -1, Global = 1, EggPoint = 566, Festival = 633, Free = 666, HabitatPoint = 833,
     Premium = 1650, PremiumIAP = 1651, PremiumTapjoy = 1652, PremiumVideo = 1653, RewardKey = 1810,
     Soft = 1900, TokenFortuneWheel = 2005, TokenGachaBronze = 2010, TokenGachaSilver = 2011,
     TokenGachaGold = 2012, TokenQuestRefresh = 2061, TokenQuestSkip = 2062, TokenProfitBoost = 2070,
     TokenProductCurrencySoft = 2120, VIP = 2300, VIPTime = 2301, XP = 2400, Treat = 2018050120)

} // namespace game
