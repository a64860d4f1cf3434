#include "engine/core/random.h"
#include "engine/values/curve.h"

#include <doctest/doctest.h>
#include <limits>

using namespace engine;

TEST_CASE("Random numbers stay within their bounds, and the same seed repeats them")
{
	Random random(7);
	const Random::State before = random.state();
	int counts[5] = {};
	for (int i = 0; i < 5000; ++i) ++counts[random.range(-2, 3) + 2];
	for (const int count : counts) CHECK(count == doctest::Approx(1000).epsilon(0.15));
	constexpr int32_t LEAST = std::numeric_limits<int32_t>::min(), MOST = std::numeric_limits<int32_t>::max();
	bool has_negative = false, has_positive = false;
	for (int i = 0; i < 100; ++i) (random.range(LEAST, MOST) < 0 ? has_negative : has_positive) = true;
	CHECK((has_negative && has_positive));
	CHECK(random.range(4, 4) == 4);
	random.set_state(before);
	const double first = random.next_double();
	random.set_seed(7);
	CHECK(random.next_double() == first);
	CHECK(Random::global().state() != Random::State{});
}

TEST_CASE("Curves pass through their keys")
{
	const Curve spring = Curve::parse("0:0 0.55:1.12 0.8:0.97 1:1");
	REQUIRE(spring.keys().size() == 4);
	float highest = 0;
	for (float t = 0; t <= 1; t += 0.01f) highest = std::max(highest, spring.evaluate(t));
	CHECK(highest == doctest::Approx(1.12).epsilon(0.001));
	CHECK(spring.evaluate(0.8f) == doctest::Approx(0.97));
	CHECK(spring.evaluate(-1) == 0);
	CHECK(spring.evaluate(9) == 1);
	CHECK(Curve::parse("0:0 2:1").evaluate(0.5) == doctest::Approx(0.25));
	CHECK(Curve::parse("0:0:0 1:1:0").evaluate(0.25) == doctest::Approx(0.15625));
	CHECK(Curve::linear(1, 5, 2, 7).evaluate(1.5) == doctest::Approx(6));
	for (const char* text : {"", "0", "0:x", "1:0 0:1", "0:0:0:0", "0:0 0,5:1"})
		CHECK(Curve::parse(text).empty());
}
