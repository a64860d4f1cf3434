/*
 * Checks that Euler angles in degrees survive the conversion to a quaternion and that the rotation
 * turns vectors the expected way.
 */
#include "engine/values/math.h"

#include <doctest/doctest.h>
#include <initializer_list>

using namespace engine;

TEST_CASE("Euler angles convert to a rotation and back")
{
	for (const Vec3 degrees : {Vec3{10, 20, 30}, Vec3{350, 5, 270}, Vec3{0, 180, 45}}) {
		const Vec3 back = Quaternion::from_euler(degrees).euler();
		CHECK((back - degrees).length() < 0.01f);
	}
	// In float, 360 - 0.000001 rounds to 360, so the result needs wrapping after the addition as
	// well.
	CHECK(Quaternion::from_euler({0, 0, -1e-6f}).euler().z < 360);
	const Vec3 up = Quaternion::from_euler({0, 0, 90}) * Vec3{1, 0, 0};
	CHECK((up - Vec3{0, 1, 0}).length() < 0.001f);
}
