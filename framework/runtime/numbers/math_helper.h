// Numbers: ranges, rounding, angles, and equality within a tolerance.
#pragma once

#include "engine/values/date.h"
#include "engine/values/enum.h"
#include "engine/values/math.h"
#include "engine/values/value.h"

#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace hadrix {

ENUM(CompareType, Equal = 0, GreaterThan = 1, GreaterThanOrEqual = 2, LessThan = 3, LessThanOrEqual = 4)

class MathHelper {
	template<class A, class B>
	using Wider = std::conditional_t<std::is_same_v<A, float> && std::is_same_v<B, float>, float, double>;

public:
	using Vec2 = engine::Vec2;
	using Vec3 = engine::Vec3;
	using Date = engine::Date;

	static constexpr double DECIMAL_TO_PERCENT_MULTIPLIER = 0.01;
	static constexpr double DOUBLE_EPSILON_TOLERANCE = 1e-07;
	static constexpr float FLOAT_EPSILON_TOLERANCE = 1e-07f;
	static constexpr float SECONDS_PER_MINUTE = 60;
	static constexpr float SECONDS_PER_HOUR = 3600;
	static constexpr Vec2 VECTOR2_ZERO{0, 0};
	static constexpr Vec2 VECTOR2_ONE{1, 1};
	static constexpr Vec2 VECTOR2_UP{0, 1};
	static constexpr Vec2 VECTOR2_DOWN{0, -1};
	static constexpr Vec2 VECTOR2_LEFT{-1, 0};
	static constexpr Vec2 VECTOR2_RIGHT{1, 0};
	static constexpr Vec3 VECTOR3_ZERO{0, 0, 0};
	static constexpr Vec3 VECTOR3_ONE{1, 1, 1};
	static constexpr Vec3 VECTOR3_UP{0, 1, 0};
	static constexpr Vec3 VECTOR3_DOWN{0, -1, 0};
	static constexpr Vec3 VECTOR3_LEFT{-1, 0, 0};
	static constexpr Vec3 VECTOR3_RIGHT{1, 0, 0};
	static constexpr Vec3 VECTOR3_FORWARD{0, 0, 1};
	static constexpr Vec3 VECTOR3_BACK{0, 0, -1};
	static constexpr engine::Quaternion QUATERNION_IDENTITY{};

	// These return NaN if either argument is NaN.
	static double max(double a, double b) { return std::isnan(a) || a > b ? a : b; }
	static double min(double a, double b) { return std::isnan(a) || a < b ? a : b; }

	template<class T>
	static constexpr bool within(T index, std::type_identity_t<T> min_var, std::type_identity_t<T> max_var)
	{
		return min_var <= index && index < max_var;
	}
	template<class T>
	static constexpr bool within_inclusive(T index, std::type_identity_t<T> min_var,
	                                       std::type_identity_t<T> max_var)
	{
		return min_var <= index && index <= max_var;
	}
	static bool is_zero(float val, float epsilon = FLOAT_EPSILON_TOLERANCE)
	{
		return within_inclusive(val, -epsilon, epsilon);
	}

	// Returns whether the numbers differ by at most the tolerance. Two floats are compared in float
	// precision, anything else in double.
	template<class A, class B> requires(std::is_arithmetic_v<A> && std::is_arithmetic_v<B>)
	static bool approximately(A compare_this, B to_that, Wider<A, B> tolerance = Wider<A, B>(1e-07))
	{
		return std::abs(Wider<A, B>(compare_this) - Wider<A, B>(to_that)) <= std::abs(tolerance);
	}
	static bool approximately(std::optional<double> compare_this, std::optional<double> to_that,
	                          double tolerance = DOUBLE_EPSILON_TOLERANCE)
	{
		return compare_this && to_that && approximately(*compare_this, *to_that, tolerance);
	}
	// Compares vectors per component, with a relative tolerance of 1e-6.
	static bool approximately(Vec2 compare_this, Vec2 to_that);
	static bool approximately(Vec3 compare_this, Vec3 to_that);

	static bool is_nan(Vec3 vector);
	static bool is_nan(const engine::Quaternion& rotation);
	static bool compare(int32_t value, int32_t target, CompareType compare_type); // true for an unknown type
	static bool is_numeric(engine::Value::Kind type);                             // false for 8-bit integers

	static Vec3 comp_mult(Vec3 left, Vec3 right) { return left * right; }
	static void abs(Vec3& vector);
	static float compute_percent(float current_value, float current_max) // returns a fraction, not 0 to 100
	{
		return current_max > 0 ? current_value / current_max : 0;
	}
	static float hours_to_seconds(float hours) { return hours * SECONDS_PER_HOUR; }
	static float minutes_to_seconds(float minutes) { return minutes * SECONDS_PER_MINUTE; }
	static double lerp(double from, double to, double timestep) { return (to - from) * timestep + from; }
	static float random_biased_lerp(float from, float to, bool bias_towards_front,
	                                std::string_view system_identifier = {});
	static float wrap(float value, float min, float max);
	static int32_t get_exponent(double num); // 2 for 999, 0 for 0
	static std::string make_ordinal(int32_t val);

	static bool aabb_intersection(const engine::Rect& A, const engine::Rect& B); // false if they only touch
	static bool is_point_in_circle(float point_x, float point_y, float circle_center_x, float circle_center_y,
	                               float r);
	static Vec2 rotate(Vec2 vector, float radians); // counter-clockwise
	static Vec2 reflect(Vec2 vector, Vec2 surface_normal);
	static Vec2 nearest_axis(Vec2 vector);
	static float convert_360_degrees_to_180_degrees(float in_angle);
	static float get_difference_between_angles(float angle1, float angle2); // from -180 to below 180

	static uint32_t bitwise_value_set(uint32_t value, int32_t index, bool on_off);
	static bool bitwise_value_get(uint32_t value, int32_t index);

	// A multiple of 0 rounds to a whole number. Negative values are divided towards zero, so these are not a
	// true ceiling and floor below 0.
	static int32_t ceil_to_multiple(float value, int32_t multiple);
	static int32_t floor_to_multiple(float value, int32_t multiple);
	static int32_t round_to_multiple(float value, int32_t multiple);

	// Returns the previous (floor) or next (ceil) date with that time of day, or the default Date if the time
	// is invalid.
	static Date floor_to_time(Date date, int32_t hour, int32_t minutes = 0, int32_t seconds = 0);
	static Date ceil_to_time(Date date, int32_t hour, int32_t minutes = 0, int32_t seconds = 0);

	static Vec3 jitter(Vec3 vector, Vec3 range, std::string_view system_identifier = {});
	static void jitter(Vec3* vector, Vec3 range, std::string_view system_identifier = {});
};

} // namespace hadrix
