// Null-safe helpers for an object's transform and place in the hierarchy.
#pragma once

#include "engine/objects/scene_object.h"

#include <string>
#include <string_view>

namespace hadrix {

class TransformExtensions {
public:
	static constexpr engine::Vec3 DEFAULT_POSITION{0, 0, 0};
	static constexpr engine::Quaternion DEFAULT_ROTATION{};
	static constexpr engine::Vec3 DEFAULT_SCALE{1, 1, 1};

	// Returns a path such as "Root/Panel/Label", starting at the topmost ancestor or the one named root_name.
	// Each name is cut off at "|S:".
	static std::string get_hierarchy(const engine::SceneObject* t, std::string_view root_name = {});
	static bool is_active(const engine::SceneObject* transform)
	{
		return transform && transform->active_in_hierarchy();
	}
	static engine::SceneObject* find_transform_in_children(const engine::SceneObject* source,
	                                                       std::string_view name, bool recursive);
	static void reset_locals(engine::SceneObject* transform);
	static void set_locals(engine::SceneObject* copy_to, const engine::SceneObject* copy_from);
	// Rotates the object so that its x axis points in the direction.
	static void face_direction(engine::SceneObject* transform, engine::Vec2 direction);
};

} // namespace hadrix
