// How likely a candy is that lies so many levels above or below another.
#pragma once

#include "game/util/weighted_object.h"

namespace game {

class CandyWeight : public WeightedInt {
public:
	using WeightedInt::WeightedInt; // level delta, weight
	int32_t LevelDelta() const { return Value(); }
};

} // namespace game
