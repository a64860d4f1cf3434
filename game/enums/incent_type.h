// Where an offerwall or rewarded video was offered.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Separates the placements of offers by number range: the Tapjoy members lie between 20011001 and
// 20018844, the video members between 22090000 and 22092302. Members aren't listed in strict
// numeric order, since TapjoyShop (20017777) comes before TapjoyToast (20016666), so a range test
// must use the values and not the positions.
ENUM(IncentType, Invalid = -1, IronSource = 9181901, Offerwall = 15060623, Tapjoy = 20011001,
     TapjoyDebug = 20011111, TapjoyMenu = 20012222, TapjoyNotEnoughCurrencySoft = 20013333,
     TapjoyPopup = 20014444, TapjoyShop = 20017777, TapjoyToast = 20016666, TapjoyTutorial = 20018844,
     Video = 22090000, VideoCandyBoxUpgrade = 22090302, VideoCandyFree = 22090306,
     VideoEggAccelerate = 22090501, VideoFestivalObjective = 22090615, VideoFestivalRewardBundle = 22090618,
     VideoFortuneWheel = 22090623, VideoLuckyEvent = 22091205, VideoNotEnoughCurrencyPremium = 22091405,
     VideoNotEnoughCurrencySoft = 22091415, VideoProfitBoost = 22091602, VideoProductCandyUpgrade = 22091603,
     VideoShop = 22091905, VideoTutorial = 22092021, VideoVIP = 22092209, VideoWelcomeBack = 22092302,
     Global = 999999999)

} // namespace game
