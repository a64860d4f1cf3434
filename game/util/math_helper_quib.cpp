/*
 * Integer conversion, rounding to multiples, wrapping and a biased random pick, all stateless.
 * Rounding to the nearest multiple works out both neighbours through the ceiling and floor
 * methods, which share one helper and differ in the steps they add.
 */
#include "game/util/math_helper_quib.h"

#include "engine/values/math.h"
#include "framework/runtime/numbers/random_helper.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {

int32_t MathHelperQuib::to_int(double value)
{
	using Limits = std::numeric_limits<int32_t>;
	// NaN must leave first: clamping would pass it through, and converting it to an integer is
	// undefined.
	if (std::isnan(value)) return 0;
	return int32_t(std::clamp(std::floor(value), double(Limits::min()), double(Limits::max())));
}

// Truncates towards 0 to a multiple, then adds `steps_up` multiples.
static double multiple_near(double whole, int32_t multiple, int steps_up)
{
	const double size = std::abs(double(multiple));
	if (size == 0 || std::fmod(whole, size) == 0) return whole;
	return (std::trunc(whole / size) + steps_up) * size;
}

double MathHelperQuib::floor_abs(double value) { return std::floor(std::abs(value)); }

double MathHelperQuib::ceil_to_multiple(double value, int32_t multiple)
{
	return multiple_near(std::ceil(value), multiple, 1);
}

double MathHelperQuib::floor_to_multiple(double value, int32_t multiple)
{
	return multiple_near(std::floor(value), multiple, 0);
}

double MathHelperQuib::round_to_multiple(double value, int32_t multiple)
{
	if (multiple == 0) return value;
	const double above = ceil_to_multiple(value, multiple), below = floor_to_multiple(value, multiple);
	// A tie goes to the upper multiple: with 5, 12.5 lies 2.5 from both 10 and 15 and becomes 15.
	return above - value <= value - below ? above : below;
}

int32_t MathHelperQuib::wrap(int32_t value, int32_t min, int32_t max)
{
	// 64 bits, because the full int32_t range holds more numbers than int32_t can count.
	const int64_t count = int64_t(max) - min + 1;
	if (count <= 0) return min;
	const int64_t rest = (int64_t(value) - min) % count;
	// The remainder of a value below min is negative, so one count is added: -1 in 0 to 4 becomes
	// 4.
	return int32_t(min + (rest < 0 ? rest + count : rest));
}

float MathHelperQuib::random_biased_lerp(float from, float to, float power)
{
	const float factor = 1 - std::pow(hadrix::RandomHelper::random_percent(), power);
	return engine::lerp(from, to, std::clamp(factor, 0.f, 1.f));
}

} // namespace game
