// A pair of whole numbers.
#pragma once

#include <cstdint>

namespace game {

struct IntVector2 {
	int32_t X = 0;
	int32_t Y = 0;
	bool operator==(const IntVector2&) const = default;
};

} // namespace game
