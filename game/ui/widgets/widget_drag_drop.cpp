#include "game/ui/widgets/widget_drag_drop.h"

#include "engine/input/input.h"
#include "engine/ui/touch/drag_item.h"
#include "game/ui/helpers/ui_helper_places.h"

namespace game {

engine::Bounds WidgetDragDrop::Bounds() const { return m_collider ? m_collider->bounds() : engine::Bounds{}; }

engine::Vec3 WidgetDragDrop::WorldToScreen() const { return {UIHelper::world_to_screen(SceneNode(this)), 0}; }

void WidgetDragDrop::on_drag_drop_start()
{
	s_current = this;
	on_widget_drag_drop_start_event(this);
}

static bool is_gone(const engine::SceneObject& object)
{
	if (!object.active_in_hierarchy()) return true;
	for (const engine::SceneObject* above = &object; above; above = above->parent())
		if (above->is_doomed()) return true;
	return false;
}

// A widget removed in mid-drag is cleared first, so that no drop target accepts its content.
void WidgetDragDrop::on_drag_drop_end()
{
	s_current = nullptr;
	if (is_gone(object())) clear();
	on_widget_drag_drop_end_event(this);
}

void WidgetDragDrop::toggle_interactable(bool is_interactable)
{
	if (m_drag_drop_item) m_drag_drop_item->set_interactable(is_interactable);
}

void WidgetDragDrop::toggle_additional_input(bool is_available)
{
	WidgetBase::toggle_additional_input(is_available);
	if (m_collider) m_collider->set_enabled(is_available);
	if (!is_available && s_current == this) engine::Input::current().cancel();
}

void WidgetDragDrop::wait_to_center(std::function<void()> action)
{
	wait_to_call(std::move(action), m_wait_to_center);
}

void WidgetDragDrop::return_to_pool(bool send_to_recycling)
{
	clear();
	WidgetBase::return_to_pool(send_to_recycling);
}

} // namespace game
