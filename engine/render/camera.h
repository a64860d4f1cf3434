// Where the world is seen from, as mathematics: nothing here draws.
#pragma once

#include "engine/render/view.h"

namespace engine {

// Looks along its own z axis. With a field of view it sees in perspective; without one it is a camera of the
// interface, through which the view spans from -1 to 1 upwards. Conversions work without a window too.
struct Camera {
	Vec3 position;
	Quaternion rotation;
	float field_of_view = 0; // degrees, from the lower to the upper edge of the view; 0 is no perspective

	// A screen point (see view.h) with the distance before the camera as its z, and back.
	Vec3 world_to_screen(Vec3 world, const View& view = View::main()) const;
	Vec3 screen_to_world(Vec3 screen, const View& view = View::main()) const;
	// Likewise in units of the view, which is where things are drawn.
	Vec3 world_to_view(Vec3 world) const;
	Vec3 view_to_world(Vec3 units) const;

private:
	float units_at(float depth) const; // units of the view that one unit of the world covers
};

// The same spot on the screen, seen by another camera, at that depth before it.
Vec3 convert(Vec3 world, const Camera& from, const Camera& to, float depth = 0);

} // namespace engine
