// Draggable objects.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/ui/touch/touch.h"
#include "engine/values/math.h"

namespace engine {

// Follows the touch that drags it, using the camera of its layer. Its colliders are disabled during the drag
// so that the object beneath receives OnDrop. Disabling it in mid-drag ends the drag and runs the end
// callbacks.
class UIDragDropItem : public Component, public TouchListener {
	COMPONENT(UIDragDropItem, Component)
	FIELDS(m_restriction, m_press_and_hold_delay, m_clones_on_drag, m_on_drag_drop_start_events,
	       m_on_drag_drop_end_events)

public:
	// Limits which gestures start a drag. Other gestures go to the enclosing scroll view.
	CLASS_ENUM(Restriction, None, Horizontal, Vertical, PressAndHold)

	static UIDragDropItem* Current(); // the item whose callbacks are running, or null

	CallbackList& OnDragDropStartEvents() { return m_on_drag_drop_start_events; }
	CallbackList& OnDragDropEndEvents() { return m_on_drag_drop_end_events; }
	bool is_interactable() const { return m_is_interactable; }
	// The setting lasts until the next drag ends.
	void set_interactable(bool is_interactable) { m_is_interactable = is_interactable; }
	bool is_dragging() const { return m_is_dragging; }
	// The point that was pressed, in the object's local space.
	Vec3 OffsetDragTouchStart() const { return m_offset_touch_start; }
	void on_collider_changed(); // call after changing the object's collider or layer

	void OnPress(bool is_pressed) override;
	void OnDragStart() override;
	void OnDrag(Vec2) override { follow(); }
	void OnDragEnd() override { end_drag(); }

protected:
	void on_frame(float delta) override;
	void on_disable() override;

private:
	bool allows_drag() const;
	void begin_drag();
	void end_drag();
	void follow();
	void run(CallbackList& calls);
	void set_colliders_enabled(bool enabled);
	Vec3 touched_point(Vec2 screen_point) const; // in world space, at the object's depth
	void reset();

	Restriction m_restriction = Restriction::None;
	float m_press_and_hold_delay = 1; // seconds
	bool m_clones_on_drag = false;    // drags a copy, which is destroyed after the drop
	CallbackList m_on_drag_drop_start_events;
	CallbackList m_on_drag_drop_end_events;
	Vec3 m_offset_touch_start;
	Vec2 m_followed_to; // a screen point
	float m_pressed_for = 0;
	bool m_is_interactable = true;
	bool m_is_pressed = false;
	bool m_is_dragging = false;
	bool m_is_clone = false;
};

} // namespace engine
