// One touch of a frame, and what it hit.
#pragma once

#include "engine/core/living.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"

#include <optional>
#include <vector>

namespace hadrix {

struct TouchResult {
	engine::Ref<engine::SceneObject> TouchedObject; // none when it hit nothing
	engine::Vec3 RaycastIntersectionPosition;       // where, in the world
	std::optional<engine::Camera> RaycastCamera;    // that sees the touched object
	engine::Vec2 ScreenTouchPosition;
	engine::TouchPhase Phase = engine::TouchPhase::Stationary;
	int32_t TouchIndex = -1; // within the frame

	void reset() { *this = {}; }
};
using TouchResults = std::vector<TouchResult>;

} // namespace hadrix
