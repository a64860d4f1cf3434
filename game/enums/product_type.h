// The kinds of standard product.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the products explicitly, though not in strict order: FestivalRewardBundle (65030000)
// precedes FortuneWheel (61555555). A number means something only together with its enumeration,
// since ProfitMultiplier = 165000000 is also the value of PerkType::PriceProduct.
ENUM(ProductType, Invalid = -1, Animal = 15030000, AnimalGacha = 15040000, AnimalEvolve = 15050010,
     Candy = 23166667, CandyUpgrade = 23416667, CurrencySoft = 26253301, CurrencySoftExchange = 26500000,
     CurrencyTreat = 27500000, Egg = 50000000, EggAccelerate = 50100000, EggHybrid = 50800000,
     FestivalRewardBundle = 65030000, FortuneWheel = 61555555, Habitat = 85000000, HabitatSocket = 85000002,
     LuckyEvent = 125000000, ProfitMultiplier = 165000000, QuestRefresh = 175018000, QuestSkip = 175019000,
     RewardBundle = 185000000, TokenGacha = 205000001, WelcomeBack = 215000000, Global = 999999999)

} // namespace game
