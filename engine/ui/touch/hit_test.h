// Finds the object under a screen point.
#pragma once

#include "engine/objects/living.h"
#include "engine/values/math.h"

#include <cstdint>

namespace engine {

class SceneObject;

struct Hit {
	Ref<SceneObject> object; // null if nothing was hit
	Vec3 point;              // where the collider was hit, in world space

	explicit operator bool() const { return bool(object); }
};

// Returns the topmost enabled collider in drawing order: by render queue, panel and widget, and by distance
// for world objects. Ignores anything clipped by a panel or inside a blocked area (see Input::block).
// `layers` is a bit mask of the drawing layers to test.
Hit hit_test(Vec2 screen_point, uint32_t layers = ~0u);

} // namespace engine
