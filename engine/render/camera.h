// Converts between world positions and positions in the view or window. Does no drawing.
#pragma once

#include "engine/render/view.h"

namespace engine {

// The camera looks along its own z axis. It is a perspective camera if it has a field of view; otherwise it
// is orthographic, and the view's height spans -1 to 1 in world units. The conversions need no window.
struct Camera {
	Vec3 position;
	Quaternion rotation;
	float field_of_view = 0; // degrees, vertical; 0 means orthographic

	// Convert to and from a screen point (see view.h) whose z is the distance in front of the camera.
	Vec3 world_to_screen(Vec3 world, const View& view = View::main()) const;
	Vec3 screen_to_world(Vec3 screen, const View& view = View::main()) const;
	// The same conversions for view units, in which draw lists are built.
	Vec3 world_to_view(Vec3 world) const;
	Vec3 view_to_world(Vec3 units) const;

private:
	float units_at(float depth) const; // view units per world unit at that depth
};

// Returns the world position, `depth` in front of `to`, that appears where `from` shows `world`.
Vec3 convert(Vec3 world, const Camera& from, const Camera& to, float depth = 0);

} // namespace engine
