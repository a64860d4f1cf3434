// What on_candy_definitions_changed_event tells: levels, 0 where there is no definition.
#pragma once

#include <cstdint>

namespace game {

struct CandyChangeData {
	int32_t LevelMaxNew = 0, LevelMaxPrevious = 0, LevelMinNew = 0, LevelMinPrevious = 0, QuickBuyNew = 0,
	        QuickBuyPrevious = 0;
};

} // namespace game
