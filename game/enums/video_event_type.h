// The events that run on rewarded videos.
#pragma once

#include "engine/core/enum.h"

namespace game {

ENUM(VideoEventType, Invalid = -1, FortuneWheel)

} // namespace game
