// Questions about an object's place in the scene, answered neutrally where there is none.
#pragma once

#include "engine/core/scene_object.h"

#include <string>
#include <string_view>

namespace hadrix {

class TransformExtensions {
public:
	static constexpr engine::Vec3 DEFAULT_POSITION{0, 0, 0};
	static constexpr engine::Quaternion DEFAULT_ROTATION{};
	static constexpr engine::Vec3 DEFAULT_SCALE{1, 1, 1};

	// "Root/Panel/Label", from the topmost ancestor or the one named root_name. Names end before "|S:".
	static std::string get_hierarchy(const engine::SceneObject* t, std::string_view root_name = {});
	static bool is_active(const engine::SceneObject* transform)
	{
		return transform && transform->active_in_hierarchy();
	}
	static engine::SceneObject* find_transform_in_children(const engine::SceneObject* source,
	                                                       std::string_view name, bool recursive);
	static void reset_locals(engine::SceneObject* transform);
	static void set_locals(engine::SceneObject* copy_to, const engine::SceneObject* copy_from);
	// Turns the x axis to the direction.
	static void face_direction(engine::SceneObject* transform, engine::Vec2 direction);
};

} // namespace hadrix
