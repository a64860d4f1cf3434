// The framework's math helpers, mainly their edge cases.
#include "framework/runtime/numbers/math_helper.h"
#include "framework/runtime/numbers/random_helper.h"

#include <doctest/doctest.h>
#include <limits>
#include <numbers>

using namespace hadrix;
using doctest::Approx;
using engine::Date;
using M = MathHelper;

TEST_CASE("Comparisons handle NaN, equal values, limits and tolerances")
{
	const double nan = std::nan("");
	for (const double result : {M::max(0, nan), M::max(nan, 0), M::min(0, nan), M::min(nan, 0)})
		CHECK(std::isnan(result));
	CHECK(M::max(0, -6.5) == 0);
	CHECK(M::min(0, -6.5) == -6.5);
	CHECK_FALSE(M::within(5, 0, 5));
	CHECK(M::within_inclusive(5.f, 0, 5));
	CHECK(M::approximately(0.0, 1e-07));
	CHECK(M::approximately(0.f, 1e-07f));
	CHECK_FALSE(M::approximately(0.0, 1e-07, 1e-17));
	CHECK_FALSE(M::approximately(0, 2e-05));
	CHECK_FALSE(M::approximately(std::optional<double>(), std::optional<double>()));
	CHECK(M::approximately({1000, 0, 1}, engine::Vec3(1000.0005f, 0, 1)));
	CHECK_FALSE(M::approximately({1, 0, 1}, engine::Vec3(1.0005f, 0, 1)));
	CHECK(M::compare(3, 3, CompareType::Equal));
	CHECK_FALSE(M::compare(3, 3, CompareType::LessThan));
	CHECK(M::compare(3, 4, CompareType(9)));
	CHECK(M::is_numeric(engine::Value(uint16_t(1)).kind()));
	CHECK_FALSE(M::is_numeric(engine::Value(int8_t(1)).kind()));
}

TEST_CASE("Numbers are rounded to multiples, wrapped into ranges and written as ordinals")
{
	const struct {
		float value;
		int32_t multiple, ceil, floor, round;
	} multiples[] = {
	    {7.03f, 7, 14, 7, 7},  {7.64f, 8, 8, 0, 8}, {0.12f, 2, 2, 0, 0}, {-7.6f, -8, 8, -8, -8},
	    {-0.12f, -2, 0, 0, 0}, {2.5f, 0, 3, 2, 2},  {0, 0, 0, 0, 0},
	};
	for (const auto& c : multiples) {
		CAPTURE(c.value);
		CHECK(M::ceil_to_multiple(c.value, c.multiple) == c.ceil);
		CHECK(M::floor_to_multiple(c.value, c.multiple) == c.floor);
		CHECK(M::round_to_multiple(c.value, c.multiple) == c.round);
	}
	CHECK(M::ceil_to_multiple(1e20f, 2) == std::numeric_limits<int32_t>::max());

	const float wraps[][4] = {{17.5f, 5.2f, 10.7f, 6.5f},      {-50.7f, -10.5f, 10.6f, -8.5f},
	                          {-20.3f, -15.1f, -5.2f, -10.4f}, {0, 0, 0, 0},
	                          {25.4f, 100.1f, 50.8f, 25.4f},   {-360, 0, 360, 360}};
	for (const auto& [value, min, max, result] : wraps) CHECK(M::wrap(value, min, max) == Approx(result));

	const std::pair<int32_t, const char*> ordinals[] = {
	    {-3, "INVALID VALUE"}, {0, "0th"},     {1, "1st"},     {2, "2nd"},      {3, "3rd"},
	    {11, "11th"},          {12, "12th"},   {13, "13th"},   {21, "21st"},    {25, "25th"},
	    {111, "111th"},        {112, "112th"}, {122, "122nd"}, {1013, "1013th"}};
	for (const auto& [number, text] : ordinals) CHECK(M::make_ordinal(number) == text);
	CHECK(M::get_exponent(0) == 0);
	CHECK(M::get_exponent(999) == 2);
	CHECK(M::get_exponent(-0.05) == -2);
	CHECK(M::bitwise_value_set(0, 33, true) == 2);
	CHECK_FALSE(M::bitwise_value_get(M::bitwise_value_set(~0u, 5, false), 5));
}

TEST_CASE("Angles are normalized and compared, areas tested for overlap, and vectors rotated and reflected")
{
	const std::pair<float, float> angles[] = {{180, -180}, {360, 0}, {-720, 0}, {-60, -60}, {42.1f, 42.1f}};
	for (const auto& [from, to] : angles) CHECK(M::convert_360_degrees_to_180_degrees(from) == Approx(to));
	const float differences[][3] = {{2, 1, -1}, {179, 1, -178}, {-15, -60, -45}, {-30, 90, 120}};
	for (const auto& [from, to, result] : differences)
		CHECK(M::get_difference_between_angles(from, to) == Approx(result));

	CHECK(M::aabb_intersection({0, 0, 10, 10}, {5, 5, 10, 10}));
	CHECK_FALSE(M::aabb_intersection({0, 0, 10, 10}, {10, 0, 10, 10}));
	CHECK_FALSE(M::aabb_intersection({}, {}));
	CHECK_FALSE(M::is_point_in_circle(0, 0, 0, 0, 0));
	CHECK(M::is_point_in_circle(12, 12, 10, 10, 5));
	CHECK(M::rotate({1, 0}, std::numbers::pi_v<float> / 2).y == Approx(1));
	CHECK(M::reflect({5.5f, 10}, {0, 3}) == engine::Vec2{5.5f, -10});
	CHECK(M::reflect({5.5f, 10}, {}) == engine::Vec2{5.5f, 10});
	CHECK(M::nearest_axis({-4, 3}) == engine::Vec2{-1, 0});
	CHECK(M::nearest_axis({}) == engine::Vec2{});
}

TEST_CASE("A date is rounded down or up to a time of day")
{
	const Date date(2017, 10, 9, 3, 28, 47, Date::Utc);
	CHECK(M::floor_to_time(date, 4) == Date(2017, 10, 8, 4));
	CHECK(M::floor_to_time(date, 0) == Date(2017, 10, 9));
	CHECK(M::ceil_to_time(date, 0) == Date(2017, 10, 10));
	CHECK(M::ceil_to_time(date, 4) == Date(2017, 10, 9, 4));
	CHECK(M::ceil_to_time(date, 3, 28, 47) == date);
	for (const int hour : {-7, 42}) CHECK(M::floor_to_time(date, hour).is_none());
}

TEST_CASE("Random helpers draw from the named stream, one number for each axis")
{
	RandomHelper::set_random_seed("path", 5);
	const engine::Vec3 moved = M::jitter({1, 1, 1}, {-1, 2, 0}, "path");
	const double share = RandomHelper::random(0.0, 1.0, "path");
	RandomHelper::reset_random_seed("path");
	CHECK(RandomHelper::random(0.0, 1.0, "path") == share);
	CHECK(moved.x == 1 + RandomHelper::random(-1.f, 1.f, "path"));
	CHECK(moved.y == 1 + RandomHelper::random(-2.f, 2.f, "path"));
	CHECK(moved.z == 1);
	float sum = 0;
	for (int i = 0; i < 1000; ++i) sum += M::random_biased_lerp(0, 1, true, "path");
	CHECK(sum / 1000 == Approx(1 / 3.0).epsilon(0.1));
}
