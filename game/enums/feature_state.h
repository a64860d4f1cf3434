// The state of a feature that runs for a time.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(FeatureState, Invalid = -1, Preview, Active, Scoring, Concluding)

} // namespace game
