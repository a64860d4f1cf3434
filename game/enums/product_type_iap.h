// The store's products.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the store's products in separate ranges for premium currency and packs. For premium
// currency the last three digits repeat the USD part of the name, so CurrencyPremium_01400_USD010
// is 32116000 + 10 = 32116010; the amount 01400 isn't in the number. TokenFortuneWheel15_USD05 =
// 201505555 doesn't follow that pattern, so a price can't be read from every value.
ENUM(ProductTypeIAP, Invalid = -1, CurrencyPremium_00220_USD002 = 32116002,
     CurrencyPremium_00630_USD005 = 32116005, CurrencyPremium_01400_USD010 = 32116010,
     CurrencyPremium_03100_USD020 = 32116020, CurrencyPremium_08900_USD050 = 32116050,
     CurrencyPremium_20000_USD100 = 32116100, PackCurrencySoft = 165880070, PackDesertCactus = 165880125,
     PackDragon = 165880155, PackFestival = 165880201, PackFirstMonth = 165880215, PackFirstWeek = 165880220,
     PackForestAutumn = 165880250, PackFortuneWheel = 165880280, PackGaia = 165880355, PackHeroic = 165880360,
     PackIceBlue = 165880375, PackJungleAmazon = 165880500, PackMountainPurple = 165880625,
     PackQuest = 165880680, PackRoyal = 165880710, PackSavannahTree = 165880750, PackStarter = 165880780,
     PackTokenGacha = 165880835, PackTundraDusk = 165880875, PackWeekend = 165881050, PackWolf = 165881100,
     Subscription = 196000000, TokenFortuneWheel15_USD05 = 201505555)

} // namespace game
