// What lies beneath a spot of the screen.
#pragma once

#include "engine/core/living.h"
#include "engine/core/math.h"

#include <cstdint>

namespace engine {

class SceneObject;

struct Hit {
	Ref<SceneObject> object; // none when there is nothing
	Vec3 point;              // of its touch area, in the world

	explicit operator bool() const { return bool(object); }
};

// The topmost enabled touch area, as the screen shows it: by render queue, panel and widget, and in the world
// by nearness. What a panel clips away is not there. Nothing is found in blocked areas (see Input::block).
// `layers` has a bit for each drawing layer that counts.
Hit hit_test(Vec2 screen_point, uint32_t layers = ~0u);

} // namespace engine
