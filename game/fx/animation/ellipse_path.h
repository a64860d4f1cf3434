// Points on an axis-aligned ellipse around a scene object.
#pragma once

#include "engine/objects/scene_object.h"

#include <cmath>

namespace game {

struct EllipsePath {
	static constexpr float TWO_PI = 6.2831855f;

	engine::Ref<engine::SceneObject> Center = {};
	float RadiusX = 0; // world units
	float RadiusY = 0;

	// An approximation, exact for a circle.
	float Perimeter() const { return TWO_PI * std::sqrt((RadiusX * RadiusX + RadiusY * RadiusY) / 2); }
	// Returns the world position after t counter-clockwise turns from the positive x axis.
	engine::Vec3 evaluate(float t) const
	{
		return Center->world_position() +
		       engine::Vec3{RadiusX * std::cos(TWO_PI * t), RadiusY * std::sin(TWO_PI * t)};
	}
};

} // namespace game
