// Payload of on_candy_definitions_changed_event. Values are candy levels; 0 means no definition.
#pragma once

#include <cstdint>

namespace game {

struct CandyChangeData {
	int32_t LevelMaxNew = 0;
	int32_t LevelMaxPrevious = 0;
	int32_t LevelMinNew = 0;
	int32_t LevelMinPrevious = 0;
	int32_t QuickBuyNew = 0;
	int32_t QuickBuyPrevious = 0;
};

} // namespace game
