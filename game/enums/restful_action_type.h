// The requests of the game's own server.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(RESTfulActionType, Invalid = -1, TournamentDebugCalculate, TournamentDebugCreate, TournamentDebugEnd,
     TournamentDebugReset, TournamentGetLeaderboard, TournamentGetPercentile, TournamentGetState,
     TournamentEnroll, TournamentPostProfit)

} // namespace game
