#include "engine/ui/touch/drag_item.h"

#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/ui_camera.h"

#include <cmath>

namespace engine {

static Ref<UIDragDropItem> s_current_item;

UIDragDropItem* UIDragDropItem::Current() { return s_current_item.get(); }

void UIDragDropItem::run(CallbackList& calls)
{
	s_current_item = this;
	calls();
	s_current_item = nullptr;
}

Vec3 UIDragDropItem::touched_point(Vec2 screen_point) const
{
	const Camera camera = UICamera::of(object().layer);
	return camera.screen_to_world({screen_point, camera.world_to_screen(object().world_position()).z});
}

void UIDragDropItem::set_colliders_enabled(bool enabled)
{
	for (Collider* collider : object().get_all<Collider>()) collider->set_enabled(enabled);
}

void UIDragDropItem::on_collider_changed()
{
	if (m_is_dragging) set_colliders_enabled(false);
}

// ---- Picking up

void UIDragDropItem::OnPress(bool is_pressed)
{
	if (!is_enabled() || !m_is_interactable) return;
	m_is_pressed = is_pressed;
	m_pressed_for = 0;
	if (is_pressed)
		m_offset_touch_start = object().world().apply_inverse(touched_point(UITouch::press_position()));
}

bool UIDragDropItem::allows_drag() const
{
	const Vec2 way = UITouch::position() - UITouch::press_position();
	switch (m_restriction) {
	case Restriction::None: return true;
	case Restriction::Horizontal: return std::abs(way.x) > std::abs(way.y);
	case Restriction::Vertical: return std::abs(way.y) > std::abs(way.x);
	case Restriction::PressAndHold: return false; // see on_frame()
	}
	return false;
}

void UIDragDropItem::OnDragStart()
{
	if (!m_is_pressed || !m_is_interactable || m_is_dragging) return;
	if (!allows_drag()) {
		m_is_pressed = false;
		return;
	}
	if (!m_clones_on_drag) return begin_drag();
	SceneObject& copy = object().copy(*object().parent());
	m_is_pressed = false;
	UITouch::hand_over(copy);
	const auto item = copy.get<UIDragDropItem>();
	item->m_is_clone = true;
	item->m_offset_touch_start = m_offset_touch_start;
	item->begin_drag();
}

void UIDragDropItem::begin_drag()
{
	m_is_dragging = true;
	m_followed_to = UITouch::press_position();
	UITouch::take_drag();
	set_colliders_enabled(false);
	run(m_on_drag_drop_start_events);
	follow();
}

// ---- Following and dropping

void UIDragDropItem::follow()
{
	if (!m_is_dragging) return; // the calls may have ended it
	const Vec3 way = touched_point(UITouch::position()) - touched_point(m_followed_to);
	m_followed_to = UITouch::position();
	object().set_world_position(object().world_position() + way);
}

void UIDragDropItem::on_frame(float delta)
{
	if (m_is_dragging || !m_is_pressed || m_restriction != Restriction::PressAndHold) return;
	m_pressed_for += delta;
	if (m_pressed_for >= m_press_and_hold_delay) begin_drag();
}

void UIDragDropItem::end_drag()
{
	if (!m_is_dragging) return;
	m_is_dragging = false;
	run(m_on_drag_drop_end_events);
	reset();
	if (m_is_clone) object().destroy();
}

void UIDragDropItem::reset()
{
	set_colliders_enabled(true);
	m_is_pressed = m_is_dragging = false;
	m_is_interactable = true;
}

void UIDragDropItem::on_disable()
{
	end_drag();
	reset();
}

} // namespace engine
