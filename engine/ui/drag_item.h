// Things that can be picked up.
#pragma once

#include "engine/core/callback_list.h"
#include "engine/core/class.h"
#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/ui/touch.h"

namespace engine {

// Follows the finger that drags it, seen by the camera of its layer. Meanwhile its touch area is off, so that
// what lies beneath hears of the drop. When it is taken away in mid-drag, the drag ends and says so.
class UIDragDropItem : public Component, public TouchListener {
	COMPONENT(UIDragDropItem, Component)
	FIELDS(m_restriction, m_press_and_hold_delay, m_clones_on_drag, m_on_drag_drop_start_events,
	       m_on_drag_drop_end_events)

public:
	// Sideways or upwards only, or after a rest: other drags are left to the scroll view around.
	CLASS_ENUM(Restriction, None, Horizontal, Vertical, PressAndHold)

	static UIDragDropItem* Current(); // whose calls are running

	CallbackList& OnDragDropStartEvents() { return m_on_drag_drop_start_events; }
	CallbackList& OnDragDropEndEvents() { return m_on_drag_drop_end_events; }
	bool is_interactable() const { return m_is_interactable; }
	// Until the next drag ends.
	void set_interactable(bool is_interactable) { m_is_interactable = is_interactable; }
	bool is_dragging() const { return m_is_dragging; }
	// Where it was pressed, in its own units.
	Vec3 OffsetDragTouchStart() const { return m_offset_touch_start; }
	void on_collider_changed(); // it has another touch area, or stands on another layer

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
	Vec3 touched_point(Vec2 screen_point) const; // in the world, at its own depth
	void reset();

	Restriction m_restriction = Restriction::None;
	float m_press_and_hold_delay = 1; // seconds
	bool m_clones_on_drag = false;    // the copy is dragged, and gone after the drop
	CallbackList m_on_drag_drop_start_events, m_on_drag_drop_end_events;
	Vec3 m_offset_touch_start;
	Vec2 m_followed_to; // a screen point
	float m_pressed_for = 0;
	bool m_is_interactable = true, m_is_pressed = false, m_is_dragging = false, m_is_clone = false;
};

} // namespace engine
