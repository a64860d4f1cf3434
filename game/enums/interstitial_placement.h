// Where the game asks for a full-screen advertisement.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(InterstitialPlacement, Invalid = -1, AnimalAcquire, GameQuit, Idle, PopupNotEnoughCurrencyPremium,
     PopupNotEnoughCurrencySoft, PopupPurchaseSuccessful, PopupWelcomeBack, ScreenAnimalInventory,
     ScreenRewards, ScreenSettings, ScreenShop)

} // namespace game
