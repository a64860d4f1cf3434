// How a quest or tutorial was completed.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(CompletionType, Invalid = -1, AssignValues, CurrencyPremium, Debug, Gameplay, Error, TutorialSkip, Token,
     Video)

} // namespace game
