// Advertisements for the publisher's other games. There are no campaigns, so only the level is kept.
#pragma once

#include <cstdint>

namespace hadrix {

class CrossPromo {
public:
	static int32_t ProgressionLevel() { return s_progression_level; }
	static void set_progression_level(int32_t level) // ignores a negative level
	{
		if (level >= 0) s_progression_level = level;
	}

private:
	static inline int32_t s_progression_level = 0;
};

} // namespace hadrix
