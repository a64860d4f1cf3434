// Advertisements for the maker's other games.
#pragma once

#include <cstdint>

namespace hadrix {

class CrossPromo {
public:
	static void set_progression_level(int32_t) {}
};

} // namespace hadrix
