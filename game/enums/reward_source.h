// Why a reward is given.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the reasons for a reward. Some video members have the same value as their namesakes in
// IncentType, such as VideoVIP = 22092209, but others don't: VideoFortuneWheel is 22090523 here
// and 22090623 there. Convert between the two by member, never by number.
ENUM(RewardSource, Invalid = -1, DailyReward = 4010700, Debug = 4050001, EggPoint = 5071666,
     Facebook = 6010201, Festival = 6050301, FortuneWheel = 6152300, LevelUpPlayer = 12052116,
     Preview = 16040522, ProductPack = 16050500, ProductReward = 16050750, Quest = 17050001,
     RewardKey = 18051100, ReturnToPlayer = 18052055, Tournament = 20150001, Tutorial = 20210001,
     UnitTest = 21142001, VersionUpdated = 22052222, VideoEvent = 22090501, VideoExchange = 22090502,
     VideoFortuneWheel = 22090523, VideoFestival = 22090601, VideoNotEnoughCurrencyPremium = 22091405,
     VideoNotEnoughCurrencySoft = 22091455, VideoVIP = 22092209, VideoShop = 22195000, Global = 999999999)

} // namespace game
