// Whole numbers out of fractions, multiples, and a biased chance.
#pragma once

#include <cstdint>

namespace game {

class MathHelperQuib {
public:
	// Rounded down, and held within what fits; 0 for what is no number.
	static int32_t to_int(double value);
	static int32_t to_int(float value) { return to_int(double(value)); }
	static double floor_abs(double value);

	// Multiples of 0 are the whole numbers. Below 0 both directions lean towards 0.
	static double ceil_to_multiple(double value, int32_t multiple);
	static double floor_to_multiple(double value, int32_t multiple);
	static double round_to_multiple(double value, int32_t multiple); // a multiple of 0 changes nothing

	static int32_t wrap(int32_t value, int32_t min, int32_t max); // both ends included
	// Leans towards the end the more, the higher the power.
	static float random_biased_lerp(float from, float to, float power);
};

} // namespace game
