// Names that labels insert into their texts.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Keys the inserted names by number, with singular and plural as separate entries; a currency's
// plural is its singular plus one, as in CurrencySoft = 31955 and CurrencySoftPlural = 31956.
ENUM(LocalizationCacheType, Invalid = -1, CurrencyFestival = 30655, CurrencyFestivalPlural = 30656,
     CurrencyPremium = 31655, CurrencyPremiumPlural = 31656, CurrencySoft = 31955, CurrencySoftPlural = 31956,
     FestivalType = 62055, LineageType = 122055, ProfitMultipler = 165555, TournamentLeague = 201233,
     TournamentLineageType = 201244, VideoEventCurrency = 220533, VideoEventCurrencyPlural = 220534,
     VideoEventType = 220577)

} // namespace game
