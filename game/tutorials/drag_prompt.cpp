#include "game/tutorials/drag_prompt.h"

#include "engine/motion/tween_values.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/widget.h"

namespace game::DragPrompt {

// A position tween takes offsets from the object's layout position, in its parent's space.
static engine::Vec3 offset_to(engine::SceneObject& prompt, engine::Vec3 world_position)
{
	const engine::Vec3 before = prompt.position();
	prompt.set_world_position(world_position);
	const engine::Vec2 local = prompt.position().xy();
	prompt.set_position(before);
	const auto widget = prompt.get<engine::UIWidget>();
	return {widget ? local - widget->place() : local, 0};
}

void aim(engine::TweenValues* tween, engine::Vec3 from, engine::Vec3 to)
{
	if (tween) tween->set_position(offset_to(tween->object(), from), offset_to(tween->object(), to));
}

void play(engine::TweenValues* tween, engine::Vec3 from, engine::Vec3 to)
{
	if (!tween) return;
	tween->object().set_active(true);
	aim(tween, from, to);
	tween->play();
}

} // namespace game::DragPrompt
