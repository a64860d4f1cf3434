/*
 * Moves a control into a holder on lift(), and returns it to its former parent, sibling index and,
 * if asked, position on put_back(). The first call records all that the second restores.
 */
#include "game/tutorials/lifted_control.h"

#include "engine/motion/tween_values.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/touch/scroll_view.h"
#include "game/ui/helpers/ui_helper_layout.h"

namespace game {

void LiftedControl::lift(engine::SceneObject& control, engine::SceneObject& holder)
{
	// A second lift would record the holder as the former parent.
	if (control.parent() == &holder) return;
	m_control = &control;
	m_holder = &holder;
	m_parent_default = control.parent();
	m_position = control.position().xy();
	m_sibling_index = control.sibling_index();
	for (engine::UIDragScrollView* const drag : control.all_in_children<engine::UIDragScrollView>()) {
		m_scroll_views.emplace_back(drag, drag->scroll_view());
		drag->set_scroll_view(nullptr);
	}
	// With the former parent's world scale at 2 and that of the holder's parent at 4, the holder
	// gets 0.5.
	holder.set_scale(m_parent_default->world().scale.x / holder.parent()->world().scale.x);
	UIHelper::set_parent(&control, &holder);
}

void LiftedControl::put_back(bool restore_position)
{
	// Drag links return even if the control is gone, and the emptied list leaves a repeated call
	// nothing to do.
	for (const auto& [drag, scroll_view] : std::exchange(m_scroll_views, {}))
		if (drag) drag->set_scroll_view(scroll_view.get());
	const engine::Ref<engine::SceneObject> control = std::exchange(m_control, nullptr);
	if (!control || !m_parent_default || control->parent() != m_holder.get()) return;

	for (engine::TweenValues* const tween : control->all_in_children<engine::TweenValues>())
		if (tween->is_playing()) tween->skip();
	UIHelper::set_parent(control, m_parent_default);
	control->set_sibling_index(m_sibling_index);
	if (restore_position) control->set_position({m_position, 0});
	UIHelper::mark_parent_has_changed(control);
}

} // namespace game
