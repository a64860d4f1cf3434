#include "game/tutorials/hints/widget_hint.h"

#include "engine/motion/tween_values.h"
#include "engine/ui/touch/touch.h"
#include "game/tutorials/drag_prompt.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/ui_manager.h"
#include "game/util/quib_helper.h"

namespace game {

using QuibHelper::VECTOR_INVALID;

void WidgetHint::show(const Arguments& /*arguments*/) { WidgetBase::show(/*is_tween_skipped=*/false); }

void WidgetHint::on_show_start()
{
	WidgetBase::on_show_start();
	on_widget_hint_show_event(this);
	if (is_enabled()) start_coroutine(update_routine(), m_coroutine_update);
}

void WidgetHint::on_dismiss_start()
{
	WidgetBase::on_dismiss_start();
	on_widget_hint_dismiss_event(this);
	return_to_pool(/*send_to_recycling=*/true);
}

engine::Routine WidgetHint::update_routine()
{
	co_await engine::end_of_frame; // before the hint is first drawn
	while (true) {
		update_prompt();
		co_await engine::next_frame;
	}
}

void WidgetHint::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetHint::on_interruption_listener>(engine::UITouch::on_press_event());
	listen<&WidgetHint::on_interruption_listener>(UIManager::on_ui_incent_event);
}

engine::Vec3 WidgetHint::position_of(SceneNode node)
{
	return node && node->active_in_hierarchy() ? node->world_position() : VECTOR_INVALID;
}

// ---- Drag

engine::SceneObject* WidgetHintDrag::TransformPrompt() const { return SceneNode(m_tween_prompt).get(); }

void WidgetHintDrag::on_show_start()
{
	WidgetHint::on_show_start();
	cache_position_data();
	update_prompt();
	if (is_enabled()) UIHelper::play(m_tween_prompt.get());
}

void WidgetHintDrag::update_prompt()
{
	const engine::Vec3 source = WorldPositionSource();
	const engine::Vec3 target = WorldPositionTarget();
	if (source == VECTOR_INVALID || target == VECTOR_INVALID) return dismiss();
	DragPrompt::aim(m_tween_prompt.get(), source, target);
}

void WidgetHintDrag::carry(const WidgetCandy* candy) { DragPrompt::carry(m_tween_prompt.get(), candy); }

// ---- Tap

void WidgetHintTap::update_prompt()
{
	const engine::Vec3 target = WorldPositionTarget();
	if (target == VECTOR_INVALID) return dismiss();
	if (m_transform_prompt) m_transform_prompt->set_world_position(target);
}

} // namespace game
