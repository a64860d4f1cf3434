// Content that the finger moves behind a window.
#pragma once

#include "engine/core/callback_list.h"
#include "engine/core/class.h"
#include "engine/core/component.h"
#include "engine/core/math.h"

#include <optional>

namespace engine {

class UIPanel;

// Stands on the clipping panel whose children scroll: it moves that object and the clip against it, so that
// the window stays where it is. It glides on when the finger lets go, unless that rested before, and springs
// back from beyond its ends.
class UIScrollView : public Component {
	COMPONENT(UIScrollView, Component)
	FIELDS(m_movement, m_content_pivot, m_is_restricted, m_snap, momentumTimeout, m_momentum_cut_off,
	       m_on_drag_started, m_on_stopped_moving)

public:
	CLASS_ENUM(Movement, Vertical, Horizontal, Both)
	CLASS_ENUM(Pivot, Top, Bottom)
	// The one that a drag on the object moves: none when the nearest is disabled.
	static Ref<UIScrollView> around(const SceneObject& object);

	Pivot content_pivot() const { return m_content_pivot; } // where the content begins
	bool is_dragging() const { return m_is_dragging; }
	bool is_moving() const { return m_is_moving; }
	Vec2 momentum() const { return m_momentum; } // units a second
	void set_momentum(Vec2 momentum) { m_momentum = momentum; }
	float momentum_cut_off() const { return m_momentum_cut_off; } // slower is standing still
	CallbackList& on_drag_started() { return m_on_drag_started; }
	CallbackList& on_stopped_moving() { return m_on_stopped_moving; }

	void MoveRelative(Vec2 units);
	void set_y_clamp(float y_min, float y_max); // of its local position, in place of the ends of the content
	void ResetPosition();                       // to the beginning of the content
	void center_on(const SceneObject& child);   // glides there, as far as the ends allow
	void InvalidateBounds() { m_bounds.reset(); }
	const Rect& bounds(); // of the content, in its own units

	// The finger's part.
	bool can_move(); // the content is larger than the window
	void Press(bool is_pressed);
	void Drag(Vec2 units);
	void Scroll(float notches);

protected:
	void on_enable() override;
	void on_disable() override;
	void on_frame(float delta) override;

private:
	Vec2 axes(Vec2 units) const; // only where it may move
	Vec2 way_back();             // from beyond the ends; zero within
	void spring_to(Vec2 way);
	void keep_touch_area();
	void settle();
	void spring(float delta);
	void glide(float delta);

	Movement m_movement = Movement::Vertical;
	Pivot m_content_pivot = Pivot::Top;
	bool m_is_restricted = true; // to the ends of its content
	float m_snap = 0;            // rests at multiples of it, counted from the beginning of the content
	float momentumTimeout = 0.1f, m_momentum_cut_off = 15;
	CallbackList m_on_drag_started, m_on_stopped_moving;

	float m_y_min = 0, m_y_max = 0;
	bool m_y_clamping = false;
	double m_momentum_time_set = 0; // when the finger last moved
	Vec2 m_momentum, m_beginning;
	float m_scroll = 0;           // units that the wheel has still to move it
	std::optional<Vec2> m_spring; // the way that is left
	std::optional<Rect> m_bounds;
	int m_resets = 0; // until its layout has settled
	bool m_is_pressed = false, m_is_dragging = false, m_is_moving = false;
};

// A drag on its object or below scrolls another view than the one around.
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
