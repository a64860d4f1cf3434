/*
 * Works on scene objects through plain pointers, where a null object gives an empty result or no
 * action. lerp_position_coroutine is different: it runs across frames, so it holds a Ref to its
 * target and watches the shared IsWorldPaused flag.
 */
#include "framework/runtime/scene/game_helper.h"

#include "engine/core/loop.h"
#include "engine/ui/touch/hit_test.h"
#include "engine/ui/ui_camera.h"

namespace hadrix {

using engine::SceneObject;

std::string GameHelper::get_game_object_scene_hierarchy(const SceneObject* t)
{
	return t ? t->describe() : std::string();
}

std::string GameHelper::get_game_object_hierarchy(const SceneObject* t)
{
	return t ? engine::Loop::current().scene_name() + get_game_object_scene_hierarchy(t) : std::string();
}

std::vector<SceneObject*> GameHelper::get_game_objects_in_hierarchy(SceneObject* parent)
{
	return parent ? parent->subtree() : std::vector<SceneObject*>{};
}

bool GameHelper::is_in_hierarchy(const SceneObject* parent, const SceneObject* child)
{
	return parent && child && parent != child && child->is_within(*parent);
}

void GameHelper::add_child_to_parent(SceneObject* child, SceneObject* parent, bool preserve_local)
{
	// A child that already has this parent stays where it is, even if preserve_local is false.
	if (!child || !parent || child->parent() == parent) return;
	child->set_parent(*parent, preserve_local ? SceneObject::Keep::Local : SceneObject::Keep::Nothing);
}

SceneObject* GameHelper::get_object_from_screen_position(engine::Vec2 screen_position, uint32_t layer_mask,
                                                         const engine::UICamera* camera)
{
	// A camera on layer 5 leaves only bit 5 (0x20) of the mask, or 0 if the caller did not ask for
	// that layer.
	if (camera) layer_mask &= 1u << camera->layer();
	return engine::hit_test(screen_position, layer_mask).object.get();
}

engine::Routine GameHelper::lerp_position_coroutine(engine::Ref<SceneObject> target,
                                                    engine::Vec3 start_position, engine::Vec3 end_position,
                                                    float duration)
{
	float elapsed = 0;
	// The target is tested again after each wait, as it may be destroyed between frames. A
	// duration of zero or less does not move it at all.
	while (target && duration > 0 && elapsed < duration) {
		// A pause stops both the movement and the clock, so the routine resumes at the same point.
		if (!IsWorldPaused) {
			if (!target->active_in_hierarchy()) co_return;
			target->set_position(lerp(start_position, end_position, elapsed / duration));
			elapsed += engine::Loop::current().time().delta;
		}
		co_await engine::end_of_frame;
	}
}

} // namespace hadrix
