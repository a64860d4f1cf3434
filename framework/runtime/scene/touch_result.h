// One touch of a frame, and what it hit.
#pragma once

#include "engine/input/input.h"
#include "engine/objects/living.h"
#include "engine/render/camera.h"

#include <optional>
#include <vector>

namespace hadrix {

struct TouchResult {
	engine::Ref<engine::SceneObject> TouchedObject; // null if nothing was hit
	engine::Vec3 RaycastIntersectionPosition;       // hit point in world coordinates
	std::optional<engine::Camera> RaycastCamera;    // the camera that renders the touched object
	engine::Vec2 ScreenTouchPosition;
	engine::TouchPhase Phase = engine::TouchPhase::Stationary;
	int32_t TouchIndex = -1; // index among this frame's touches

	void reset() { *this = {}; }
};
using TouchResults = std::vector<TouchResult>;

} // namespace hadrix
