#include "game/tutorials/drag_prompt.h"

#include "engine/motion/tween_values.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/widget.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_candy.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/widgets/widget_image.h"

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

void carry(engine::TweenValues* tween, const WidgetCandy* candy)
{
	const auto copy = tween ? tween->object().in_children<WidgetImage>(/*with_inactive=*/true) : nullptr;
	if (!copy) return;
	const bool is_there = candy && candy->Candy();
	copy->set_sprite(is_there ? candy->Candy()->SpriteName() : "");
	if (!is_there) return;
	const float scale_of_board = candy->object().parent()->world().scale.x;
	copy->object().set_scale(scale_of_board / copy->object().parent()->world().scale.x);
}

void aim(engine::TweenValues* tween, engine::Vec3 from, engine::Vec3 to)
{
	if (tween) tween->set_position(offset_to(tween->object(), from), offset_to(tween->object(), to));
}

void play(engine::TweenValues* tween, const WidgetCandy* candy, engine::Vec3 to)
{
	UIHelper::set_displayed(tween, candy);
	if (!tween || !candy) return;
	carry(tween, candy);
	aim(tween, candy->SocketCenter(), to);
	tween->play();
}

} // namespace game::DragPrompt
