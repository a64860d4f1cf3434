// The events that run on rewarded videos.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(VideoEventType, Invalid = -1, FortuneWheel)

} // namespace game
