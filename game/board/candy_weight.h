// The spawn weight of a candy level, given as an offset from a reference level.
#pragma once

#include "game/util/weighted_object.h"

namespace game {

class CandyWeight : public WeightedInt {
public:
	using WeightedInt::WeightedInt; // level delta, weight
	int32_t LevelDelta() const { return Value(); }
};

} // namespace game
