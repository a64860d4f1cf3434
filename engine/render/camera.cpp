#include "engine/render/camera.h"

#include <cmath>
#include <numbers>

namespace engine {

static constexpr float NEAREST = 0.001f; // what lies closer, or behind, has no place on the screen

float Camera::units_at(float depth) const
{
	if (field_of_view <= 0) return View::HEIGHT / 2;
	const float slope = std::tan(field_of_view * std::numbers::pi_v<float> / 360);
	return View::HEIGHT / 2 / (slope * std::fmax(depth, NEAREST));
}

Vec3 Camera::world_to_view(Vec3 world) const
{
	const Vec3 seen = rotation.inverse() * (world - position);
	const float units = units_at(seen.z);
	return {seen.x * units, seen.y * units, seen.z};
}

Vec3 Camera::view_to_world(Vec3 point) const
{
	const float units = units_at(point.z);
	return position + rotation * Vec3{point.x / units, point.y / units, point.z};
}

Vec3 Camera::world_to_screen(Vec3 world, const View& view) const
{
	const Vec3 point = world_to_view(world);
	return {view.to_screen(point.xy()), point.z};
}

Vec3 Camera::screen_to_world(Vec3 screen, const View& view) const
{
	return view_to_world({view.to_units(screen.xy()), screen.z});
}

Vec3 convert(Vec3 world, const Camera& from, const Camera& to, float depth)
{
	return to.view_to_world({from.world_to_view(world).xy(), depth});
}

} // namespace engine
