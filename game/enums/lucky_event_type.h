// The lucky events.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the lucky events in rising order as listed, with single and plural candy as separate
// events and Global highest.
ENUM(LuckyEventType, Invalid = -1, AnimalMaturation = 1141355, AnimalProfit = 1141655, AutoMerge = 1211355,
     CandyPlural = 3011655, CandyRush = 3011855, CandySingle = 3111955, CurrencyPremium = 3211655,
     CurrencySoft = 3211955, Egg = 5070055, Global = 999999999)

} // namespace game
