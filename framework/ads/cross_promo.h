// Advertisements for the publisher's other games.
// Placeholder: loading and showing promotions; the progression level is ignored.
#pragma once

#include <cstdint>

namespace hadrix {

class CrossPromo {
public:
	static void set_progression_level(int32_t) {}
};

} // namespace hadrix
