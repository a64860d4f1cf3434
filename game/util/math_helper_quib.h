// Rounding, wrapping and biased random numbers.
#pragma once

#include <cstdint>

namespace game {

class MathHelperQuib {
public:
	// Rounds down and clamps to the int32_t range. Returns 0 for NaN.
	static int32_t to_int(double value);
	static int32_t to_int(float value) { return to_int(double(value)); }
	static double floor_abs(double value);

	// A `multiple` of 0 rounds to a whole number. Both functions round negative values towards 0.
	static double ceil_to_multiple(double value, int32_t multiple);
	static double floor_to_multiple(double value, int32_t multiple);
	static double round_to_multiple(double value, int32_t multiple); // a multiple of 0 changes nothing

	static int32_t wrap(int32_t value, int32_t min, int32_t max); // both ends included
	// Returns a random value between `from` and `to`; a higher `power` biases it towards `to`.
	static float random_biased_lerp(float from, float to, float power);
};

} // namespace game
