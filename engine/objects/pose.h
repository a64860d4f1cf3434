// Position, rotation and scale of an object, in parent or world space.
#pragma once

#include "engine/values/math.h"

namespace engine {

struct Pose {
	Vec3 position;
	Quaternion rotation;
	Vec3 scale{1, 1, 1};

	bool operator==(const Pose&) const = default;
	Vec3 apply(Vec3 point) const { return position + rotation * (scale * point); }
	Vec3 apply_inverse(Vec3 point) const { return rotation.inverse() * (point - position) / scale; }
	// operator* converts a pose from this pose's local space to the outer space; relative() is its inverse.
	Pose operator*(const Pose& inner) const
	{
		return {apply(inner.position), rotation * inner.rotation, scale * inner.scale};
	}
	Pose relative(const Pose& outside) const
	{
		return {apply_inverse(outside.position), rotation.inverse() * outside.rotation,
		        outside.scale / scale};
	}
};

} // namespace engine
