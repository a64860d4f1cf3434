/*
 * Does the tolerant comparisons, rounding, angle and vector calculations and time-of-day searches
 * of MathHelper. The functions keep no state; those that need chance draw from RandomHelper under
 * the caller's stream name. Small local helpers hold the shared rules: the relative tolerance, the
 * clamping before a conversion to integer, and the check of a time of day.
 */
#include "framework/runtime/numbers/math_helper.h"

#include "framework/runtime/numbers/random_helper.h"

#include <algorithm>
#include <limits>

namespace hadrix {

using engine::Date;
using engine::Vec2;
using engine::Vec3;

// The tolerance grows with the larger number: 1000 and 1000.0005 are equal because 0.0005 is below
// 0.001. LEAST keeps it above zero; without it two zeros would fail the strict comparison.
static bool nearly_equal(float a, float b)
{
	constexpr float LEAST = 8 * std::numeric_limits<float>::denorm_min();
	return std::abs(b - a) < std::max(0.000001f * std::max(std::abs(a), std::abs(b)), LEAST);
}

// A zero vector stays zero instead of being divided by its length.
static Vec2 normalized(Vec2 vector)
{
	const float length = vector.length();
	return length > 0 ? vector / length : Vec2{};
}

bool MathHelper::approximately(Vec2 compare_this, Vec2 to_that)
{
	return nearly_equal(compare_this.x, to_that.x) && nearly_equal(compare_this.y, to_that.y);
}

bool MathHelper::approximately(Vec3 compare_this, Vec3 to_that)
{
	return approximately(compare_this.xy(), to_that.xy()) && nearly_equal(compare_this.z, to_that.z);
}

bool MathHelper::is_nan(Vec3 vector)
{
	return std::isnan(vector.x) || std::isnan(vector.y) || std::isnan(vector.z);
}

bool MathHelper::is_nan(const engine::Quaternion& rotation)
{
	return is_nan(Vec3(rotation.x, rotation.y, rotation.z)) || std::isnan(rotation.w);
}

bool MathHelper::compare(int32_t value, int32_t target, CompareType compare_type)
{
	switch (compare_type) {
	case CompareType::Equal: return value == target;
	case CompareType::GreaterThan: return value > target;
	case CompareType::GreaterThanOrEqual: return value >= target;
	case CompareType::LessThan: return value < target;
	case CompareType::LessThanOrEqual: return value <= target;
	}
	return true;
}

bool MathHelper::is_numeric(engine::Value::Kind type)
{
	// Relies on the order of the Kind enumerators: the numeric kinds must lie between Int16 and
	// Double.
	return type >= engine::Value::Int16 && type <= engine::Value::Double;
}

void MathHelper::abs(Vec3& vector) { vector = {std::abs(vector.x), std::abs(vector.y), std::abs(vector.z)}; }

float MathHelper::random_biased_lerp(float from, float to, bool bias_towards_front,
                                     std::string_view system_identifier)
{
	const float percent = RandomHelper::random_percent(system_identifier);
	// Squaring a fraction moves it towards 0: a draw of 0.5 becomes 0.25, or 0.75 when the bias is
	// towards the end.
	const float squared = percent * percent;
	return engine::lerp(from, to, bias_towards_front ? squared : 1 - squared);
}

float MathHelper::wrap(float value, float min, float max)
{
	// Equal bounds would make std::fmod divide by zero and return NaN. Otherwise, with bounds 0
	// and 360, 370 becomes 10 and -10 becomes 350.
	if (nearly_equal(min, max)) return min;
	return value < min ? max - std::fmod(min - value, max - min) : std::fmod(value - min, max - min) + min;
}

int32_t MathHelper::get_exponent(double num)
{
	// Zero is handled apart because its logarithm is minus infinity. For 0.05 the logarithm is
	// about -1.3, which gives -2.
	return num == 0 ? 0 : int32_t(std::floor(std::log10(std::abs(num))));
}

std::string MathHelper::make_ordinal(int32_t val)
{
	if (val < 0) return "INVALID VALUE";
	const bool is_teen = val / 10 % 10 == 1; // 11th, 112th
	const int32_t last = val % 10;
	const char* suffix = is_teen || last > 3 || last == 0 ? "th" : last == 1 ? "st" : last == 2 ? "nd" : "rd";
	return std::to_string(val) + suffix;
}

bool MathHelper::aabb_intersection(const engine::Rect& A, const engine::Rect& B)
{
	// Boxes overlap when, on both axes, their centers are closer than half their combined size:
	// widths 4 and 2 need a distance below 3.
	const Vec2 distance = A.center() - B.center();
	return std::abs(distance.x) < (A.width + B.width) / 2 && std::abs(distance.y) < (A.height + B.height) / 2;
}

bool MathHelper::is_point_in_circle(float point_x, float point_y, float circle_center_x,
                                    float circle_center_y, float r)
{
	const float x = point_x - circle_center_x, y = point_y - circle_center_y;
	// Comparing squares saves the square root. A point exactly on the circle counts as outside.
	return x * x + y * y < r * r;
}

Vec2 MathHelper::rotate(Vec2 vector, float radians)
{
	const float c = std::cos(radians), s = std::sin(radians);
	return {vector.x * c - vector.y * s, vector.y * c + vector.x * s};
}

Vec2 MathHelper::reflect(Vec2 vector, Vec2 surface_normal)
{
	// The normal may have any length: (1, -1) reflected on (0, 2) gives (1, 1). A zero normal
	// leaves the vector unchanged.
	const Vec2 normal = normalized(surface_normal);
	return vector - normal * (2 * (vector.x * normal.x + vector.y * normal.y));
}

Vec2 MathHelper::nearest_axis(Vec2 vector)
{
	// Keeps the longer component as a unit vector, so (3, -4) gives (0, -1). A tie goes to the y
	// axis.
	return normalized(std::abs(vector.x) <= std::abs(vector.y) ? Vec2{0, vector.y} : Vec2{vector.x, 0});
}

float MathHelper::convert_360_degrees_to_180_degrees(float in_angle)
{
	const float angle = std::fmod(in_angle, 360.f);
	// 270 becomes -90, and 180 itself becomes -180.
	return angle < 180 ? angle : angle - 360;
}

float MathHelper::get_difference_between_angles(float angle1, float angle2)
{
	// std::fmod keeps the sign of its first argument, so the result can fall below -180 and needs
	// a full turn added. From 350 to 10 it is first -340, then 20.
	const float difference = std::fmod(angle2 - angle1 + 180, 360.f) - 180;
	return difference < -180 ? difference + 360 : difference;
}

uint32_t MathHelper::bitwise_value_set(uint32_t value, int32_t index, bool on_off)
{
	// The mask keeps the shift below 32, since a larger one would be undefined. Index 33 therefore
	// means bit 1.
	const uint32_t bit = 1u << (index & 31);
	return on_off ? value | bit : value & ~bit;
}

bool MathHelper::bitwise_value_get(uint32_t value, int32_t index) { return value >> (index & 31) & 1; }

// Converts to an integer, clamped to its range. NaN becomes 0.
static int32_t to_int(double value)
{
	using Limits = std::numeric_limits<int32_t>;
	// NaN and out-of-range values must be dealt with before the cast, which is undefined for them.
	return std::isnan(value) ? 0 : int32_t(std::clamp(value, double(Limits::min()), double(Limits::max())));
}

int32_t MathHelper::ceil_to_multiple(float value, int32_t multiple)
{
	// 64 bits hold the absolute value of even the lowest int32_t, and the next multiple before it
	// is clamped. For 7.2 and 5, whole is 8 and the result 10.
	const int64_t whole = to_int(std::ceil(value)), size = std::abs(int64_t(multiple));
	if (size == 0 || whole % size == 0) return int32_t(whole);
	return to_int(double((whole / size + 1) * size));
}

int32_t MathHelper::floor_to_multiple(float value, int32_t multiple)
{
	const int64_t whole = to_int(std::floor(value)), size = std::abs(int64_t(multiple));
	// Division towards zero never increases the magnitude, so the result fits without clamping.
	// For 7.2 and 5 it is 5.
	return int32_t(size == 0 ? whole : whole / size * size);
}

int32_t MathHelper::round_to_multiple(float value, int32_t multiple)
{
	if (multiple == 0) return to_int(value);
	const int32_t above = ceil_to_multiple(value, multiple), below = floor_to_multiple(value, multiple);
	// A tie goes to the upper multiple: 7.5 with a multiple of 5 gives 10, while 7.2 gives 5.
	return float(above) - value > value - float(below) ? below : above;
}

// Puts the time on the calendar day of the given date. An hour of 24 is rejected, as are 60
// minutes or seconds.
static std::optional<Date> at_time(Date date, int32_t hour, int32_t minutes, int32_t seconds)
{
	if (!MathHelper::within(hour, 0, 24) || !MathHelper::within(minutes, 0, 60) ||
	    !MathHelper::within(seconds, 0, 60))
		return {};
	return Date(date.year(), date.month(), date.day(), hour, minutes, seconds);
}

Date MathHelper::floor_to_time(Date date, int32_t hour, int32_t minutes, int32_t seconds)
{
	const std::optional<Date> time = at_time(date, hour, minutes, seconds);
	// If that time is still to come on this day, the previous day's is taken: 09:30 floored to
	// 10:00 gives yesterday at 10:00. An exact match is returned as it is.
	return time ? date < *time ? time->add_days(-1) : *time : Date{};
}

Date MathHelper::ceil_to_time(Date date, int32_t hour, int32_t minutes, int32_t seconds)
{
	const std::optional<Date> time = at_time(date, hour, minutes, seconds);
	return time ? date > *time ? time->add_days(1) : *time : Date{};
}

Vec3 MathHelper::jitter(Vec3 vector, Vec3 range, std::string_view system_identifier)
{
	jitter(&vector, range, system_identifier);
	return vector;
}

void MathHelper::jitter(Vec3* vector, Vec3 range, std::string_view system_identifier)
{
	// Makes each range non-negative so that the lower bound passed to the draw doesn't exceed the
	// upper one.
	abs(range);
	// The axes are drawn in a fixed order, so a seeded stream gives the same offsets again after a
	// reset.
	for (float Vec3::* axis : {&Vec3::x, &Vec3::y, &Vec3::z})
		vector->*axis += RandomHelper::random(-(range.*axis), range.*axis, system_identifier);
}

} // namespace hadrix
