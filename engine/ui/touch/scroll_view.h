// Scrollable content inside a clipping panel.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/values/math.h"

#include <optional>

namespace engine {

// Belongs on the clipping panel whose children scroll. It moves the panel's object and offsets the clip the
// opposite way, so the visible area stays fixed. After release the content keeps its momentum, unless the
// touch had paused, and springs back if it is past its ends.
class UIScrollView : public Component {
	COMPONENT(UIScrollView, Component)
	FIELDS(m_movement, m_content_pivot, m_is_restricted, m_snap, momentumTimeout, m_momentum_cut_off,
	       m_on_drag_started, m_on_stopped_moving)

public:
	CLASS_ENUM(Movement, Vertical, Horizontal, Both)
	CLASS_ENUM(Pivot, Top, Bottom)
	// Returns the scroll view that a drag on the object moves, or null if the nearest one is disabled.
	static Ref<UIScrollView> around(const SceneObject& object);

	Pivot content_pivot() const { return m_content_pivot; } // where the content begins
	bool is_dragging() const { return m_is_dragging; }
	bool is_moving() const { return m_is_moving; }
	Vec2 momentum() const { return m_momentum; } // units a second
	void set_momentum(Vec2 momentum) { m_momentum = momentum; }
	float momentum_cut_off() const { return m_momentum_cut_off; } // slower movement stops; units a second
	CallbackList& on_drag_started() { return m_on_drag_started; }
	CallbackList& on_stopped_moving() { return m_on_stopped_moving; }

	void MoveRelative(Vec2 units);
	// Limits the local y position, instead of the content's bounds.
	void set_y_clamp(float y_min, float y_max);
	void ResetPosition();                     // to the beginning of the content
	void center_on(const SceneObject& child); // scrolls smoothly, within the content's bounds
	void InvalidateBounds() { m_bounds.reset(); }
	const Rect& bounds(); // the content's bounds, in local space

	// Touch input.
	bool can_move(); // true if the content is larger than the visible area
	void Press(bool is_pressed);
	void Drag(Vec2 units);
	void Scroll(float notches);

protected:
	void on_enable() override;
	void on_disable() override;
	void on_frame(float delta) override;

private:
	Vec2 axes(Vec2 units) const;  // zeroes the axes that cannot scroll
	Vec2 overscroll_correction(); // the offset that brings the content back within its ends; zero if it is
	                              // within them
	void spring_to(Vec2 way);
	void keep_touch_area();
	void settle();
	void spring(float delta);
	void glide(float delta);

	Movement m_movement = Movement::Vertical;
	Pivot m_content_pivot = Pivot::Top;
	bool m_is_restricted = true; // keeps scrolling within the content's bounds
	float m_snap = 0; // if not 0, scrolling stops at multiples of this distance from the content's start
	float momentumTimeout = 0.1f;
	float m_momentum_cut_off = 15;
	CallbackList m_on_drag_started;
	CallbackList m_on_stopped_moving;

	float m_y_min = 0;
	float m_y_max = 0;
	bool m_y_clamping = false;
	double m_momentum_time_set = 0; // when the finger last moved
	Vec2 m_momentum;
	Vec2 m_beginning;
	float m_scroll = 0;           // remaining wheel movement, in units
	std::optional<Vec2> m_spring; // remaining distance of the spring animation
	std::optional<Rect> m_bounds;
	int m_reset_frames_left = 0; // frames in which the position is still reset, while layout settles
	bool m_is_pressed = false;
	bool m_is_dragging = false;
	bool m_is_moving = false;
};

// Redirects drags on its object and descendants to the given scroll view instead of the enclosing one.
class UIDragScrollView : public Component {
	COMPONENT(UIDragScrollView, Component)
	FIELDS(scrollView)

public:
	Ref<UIScrollView> scroll_view() const { return scrollView; }
	void set_scroll_view(UIScrollView* view) { scrollView = view; }

private:
	Ref<UIScrollView> scrollView;
};

} // namespace engine
