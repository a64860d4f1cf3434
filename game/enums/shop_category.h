// The sections of the shop.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the shop's sections. The random ones run on without a gap across both parts of the name,
// three to each first part: Random_01_02 is 180050000 + 1 * 3 + 2 = 180050005.
ENUM(ShopCategory, Invalid = -1, Animal_00 = 11409000, Animal_01 = 11409001, Candy = 30101555,
     CurrencyPremium_00 = 31650000, CurrencyPremium_01 = 31650001, CurrencySoft_00 = 31950000,
     CurrencySoft_01 = 31950001, Footer = 60050000, Header = 80050000, Offerwall = 150650000,
     Pack = 160050000, PackFestival = 160060001, Random_00_00 = 180050000, Random_00_01 = 180050001,
     Random_00_02 = 180050002, Random_01_00 = 180050003, Random_01_01 = 180050004, Random_01_02 = 180050005,
     RewardBundle = 180550000, Video = 220950005)

} // namespace game
