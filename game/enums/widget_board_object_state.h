// What a piece on the board is doing.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(WidgetBoardObjectState, Invalid = -1, BoxOpening, Dragging, ReturnToSocket, Resting, Spawning, Swapping,
     CandyMerging)

} // namespace game
