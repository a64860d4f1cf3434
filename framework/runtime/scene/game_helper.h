// Scene helpers: hierarchy paths, reparenting, destruction and hit tests.
#pragma once

#include "engine/core/routine.h"
#include "engine/objects/scene_object.h"

#include <string>
#include <vector>

namespace engine {
class UICamera;
}

namespace hadrix {

class GameHelper {
public:
	using SceneObject = engine::SceneObject;
	static inline bool IsWorldPaused = false;

	static std::string get_game_object_scene_hierarchy(const SceneObject* t); // "/Root/Panel/Label"
	static std::string get_game_object_hierarchy(const SceneObject* t);       // "Main/Root/Panel/Label"
	static std::vector<SceneObject*> get_game_objects_in_hierarchy(SceneObject* parent);
	// False if parent and child are the same object.
	static bool is_in_hierarchy(const SceneObject* parent, const SceneObject* child);
	// Reparents the child. preserve_local keeps its local transform; otherwise it is placed at the new
	// parent.
	static void add_child_to_parent(SceneObject* child, SceneObject* parent, bool preserve_local);
	static void destroy(SceneObject* game_object)
	{
		if (game_object) game_object->destroy();
	}
	static void destroy_component(engine::Component* component)
	{
		if (component) component->destroy();
	}
	static void destroy_object(engine::Component* component)
	{
		if (component) component->object().destroy();
	}
	// Returns the topmost object at the position whose layer is in layer_mask, or null. A camera restricts
	// the search to its own layer.
	static SceneObject* get_object_from_screen_position(engine::Vec2 screen_position, uint32_t layer_mask,
	                                                    const engine::UICamera* camera = nullptr);
	// Moves the target in a straight line over `duration` seconds. Ends early if it is destroyed or inactive.
	static engine::Routine lerp_position_coroutine(engine::Ref<SceneObject> target,
	                                               engine::Vec3 start_position, engine::Vec3 end_position,
	                                               float duration);
};

} // namespace hadrix
