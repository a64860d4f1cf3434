// How a quest or tutorial was completed.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CompletionType, Invalid = -1, AssignValues, CurrencyPremium, Debug, Gameplay, Error, TutorialSkip, Token,
     Video)

} // namespace game
