#include "engine/ui/touch/scroll_view.h"

#include "engine/core/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/panel.h"
#include "engine/ui/touch/box_collider.h"

#include <algorithm>
#include <cmath>

namespace engine {

static constexpr float NOTCH = 110;           // units that a notch of the wheel moves it
static constexpr float FRICTION = 2.5f;       // decay rate of momentum, per second
static constexpr float RESPONSE = 55;         // rate at which momentum approaches the finger's, per second
static constexpr float SPRING_STRENGTH = 13;  // decay rate of the spring distance, per second
static constexpr float NEAR_ENOUGH = 0.5f;    // units
static constexpr float BEYOND_RESISTANCE = 2; // the finger moves it less far beyond its ends

// The fraction of the remaining distance that an exponential ease covers in one frame.
static float part_of_way(float strength, float delta) { return 1 - std::exp(-strength * delta); }

Ref<UIScrollView> UIScrollView::around(const SceneObject& object)
{
	for (const SceneObject* o = &object; o; o = o->parent()) {
		Ref<UIScrollView> view = o->get<UIScrollView>();
		if (const auto other = o->get<UIDragScrollView>()) view = other->scroll_view();
		if (view) return view->is_enabled() ? view : nullptr;
	}
	return nullptr;
}

void UIScrollView::on_enable()
{
	InvalidateBounds();
	m_reset_frames_left = m_y_clamping || !m_is_restricted ? 0 : 3;
}

void UIScrollView::on_disable()
{
	m_is_pressed = m_is_dragging = m_is_moving = false;
	m_momentum = {};
	m_scroll = 0;
	m_spring.reset();
}

// ---- The content and its ends

Vec2 UIScrollView::axes(Vec2 units) const
{
	return {m_movement == Movement::Vertical ? 0 : units.x, m_movement == Movement::Horizontal ? 0 : units.y};
}

const Rect& UIScrollView::bounds()
{
	if (m_bounds) return *m_bounds;
	const Pose& own = object().world();
	std::optional<Vec2> low, high;
	for (const UIWidget* widget : object().all_in_children<UIWidget>(false)) {
		if (&widget->object() == &object()) continue;
		const Rect rect = widget->rect();
		for (const Vec2 corner : {Vec2{rect.x, rect.y}, Vec2{rect.x + rect.width, rect.y + rect.height}}) {
			const Vec2 p = own.apply_inverse(widget->object().world().apply(corner)).xy();
			low = low ? Vec2{std::min(low->x, p.x), std::min(low->y, p.y)} : p;
			high = high ? Vec2{std::max(high->x, p.x), std::max(high->y, p.y)} : p;
		}
	}
	m_bounds = low ? Rect{low->x, low->y, high->x - low->x, high->y - low->y} : Rect{};
	return *m_bounds;
}

// How far content must move to lie within the window, or to fill it when it is larger.
static float overscroll_correction(float window, float window_size, float content, float content_size,
                                   bool begins_low)
{
	const float to_low = window - content, to_high = to_low + window_size - content_size;
	if (content_size <= window_size) return begins_low ? to_low : to_high;
	return std::clamp(0.f, to_high, to_low);
}

Vec2 UIScrollView::overscroll_correction()
{
	const auto panel = object().get<UIPanel>();
	if (!panel || !m_is_restricted || m_y_clamping) return {};
	const Rect window = panel->clip(), content = bounds();
	const bool begins_at_top = m_content_pivot == Pivot::Top;
	return axes(
	    {engine::overscroll_correction(window.x, window.width, content.x, content.width, begins_at_top),
	     engine::overscroll_correction(window.y, window.height, content.y, content.height, !begins_at_top)});
}

void UIScrollView::ResetPosition()
{
	const auto panel = object().get<UIPanel>();
	if (!panel) return;
	InvalidateBounds();
	const Rect window = panel->clip(), content = bounds();
	const Vec2 to_low = Vec2{window.x, window.y} - Vec2{content.x, content.y};
	const Vec2 to_high = to_low + Vec2{window.width, window.height} - Vec2{content.width, content.height};
	MoveRelative(axes(m_content_pivot == Pivot::Top ? Vec2{to_low.x, to_high.y} : Vec2{to_high.x, to_low.y}));
	m_beginning = object().position().xy();
	m_momentum = {};
	m_spring.reset();
}

void UIScrollView::set_y_clamp(float y_min, float y_max)
{
	m_is_restricted = false;
	m_y_min = y_min;
	m_y_max = y_max;
	m_y_clamping = true;
	m_reset_frames_left = 0;
}

// ---- Moving

void UIScrollView::MoveRelative(Vec2 units)
{
	const Vec3 position = object().position();
	if (m_y_clamping) {
		const float y = position.y + units.y, allowed = std::max(m_y_min, std::min(y, m_y_max));
		if (y != allowed) {
			units.y = allowed - position.y;
			m_momentum.y = m_scroll = 0;
		}
	}
	if (units == Vec2{}) return;
	object().set_position(position + units);
	if (const auto panel = object().get<UIPanel>()) panel->set_clip_offset(panel->clip_offset() - units);
}

// The whole window can be touched, wherever its object stands.
void UIScrollView::keep_touch_area()
{
	const auto collider = object().get<Collider>();
	const auto panel = object().get<UIPanel>();
	if (collider && panel) collider->fit(panel->clip());
}

bool UIScrollView::can_move()
{
	const auto panel = object().get<UIPanel>();
	if (!panel || !m_is_restricted) return true;
	const Rect window = panel->clip(), content = bounds();
	return axes({std::max(0.f, content.width - window.width),
	             std::max(0.f, content.height - window.height)}) != Vec2{};
}

void UIScrollView::Press(bool is_pressed)
{
	if (!is_enabled()) return;
	m_is_pressed = is_pressed;
	if (is_pressed) {
		InvalidateBounds();
		m_momentum = {};
		m_spring.reset();
	} else if (std::exchange(m_is_dragging, false)) {
		settle();
	}
}

void UIScrollView::Drag(Vec2 units)
{
	if (!is_enabled()) return;
	units = axes(units);
	if (!std::exchange(m_is_dragging, true)) {
		m_is_moving = true;
		m_on_drag_started();
	}
	// A mouse can report less often than frames are drawn. The movement then took longer than this frame.
	const FrameTime& time = Loop::current().time();
	const auto since_last = float(time.unscaled_now - std::exchange(m_momentum_time_set, time.unscaled_now));
	const float seconds = std::max(time.unscaled_delta, std::min(since_last, 1 / 60.f));
	if (seconds > 0) m_momentum = lerp(m_momentum, units / seconds, part_of_way(RESPONSE, seconds));
	MoveRelative(overscroll_correction() == Vec2{} ? units : units / BEYOND_RESISTANCE);
}

void UIScrollView::Scroll(float notches)
{
	if (!is_enabled() || !can_move()) return;
	m_scroll -= notches * NOTCH;
	m_spring.reset();
	m_is_moving = true;
	if (!m_is_dragging) m_on_drag_started(); // listeners treat a turn of the wheel as a short drag
}

void UIScrollView::spring_to(Vec2 way)
{
	m_momentum = {};
	m_scroll = 0;
	m_spring = way;
	m_is_moving = true;
}

void UIScrollView::center_on(const SceneObject& child)
{
	const auto panel = object().get<UIPanel>();
	if (!panel) return;
	InvalidateBounds();
	const Vec2 way =
	    axes(panel->clip().center() - object().world().apply_inverse(child.world_position()).xy());
	spring_to(way);
}

// Called when the touch ends: lets the content glide on, to a multiple of the snap distance if there is one.
void UIScrollView::settle()
{
	m_is_moving = true;
	if (m_snap <= 0) return;
	const Vec2 position = object().position().xy(), glide = m_momentum / FRICTION;
	const Vec2 rows = axes(position + glide - m_beginning) / m_snap;
	const Vec2 rest = m_beginning + Vec2{std::round(rows.x), std::round(rows.y)} * m_snap;
	spring_to(axes(rest - position));
}

void UIScrollView::on_frame(float delta)
{
	keep_touch_area();
	if (m_reset_frames_left > 0 && --m_reset_frames_left >= 0 && !m_is_pressed && !m_is_moving)
		ResetPosition();
	if (m_is_pressed) {
		m_scroll = 0;
		if (Loop::current().time().unscaled_now - m_momentum_time_set > momentumTimeout) m_momentum = {};
		return;
	}
	if (!m_is_moving) return;
	if (m_spring)
		spring(delta);
	else
		glide(delta);
	if (m_spring || m_scroll != 0 || m_momentum.length() > m_momentum_cut_off) return;
	m_momentum = {};
	m_is_moving = false;
	m_on_stopped_moving();
}

// Removes this frame's step from the remaining distance and returns it; takes all of it when little is left.
static Vec2 next_step(Vec2& way, float delta)
{
	const Vec2 step = way.length() <= NEAR_ENOUGH ? way : way * part_of_way(SPRING_STRENGTH, delta);
	way -= step;
	return step;
}

void UIScrollView::spring(float delta)
{
	MoveRelative(next_step(*m_spring, delta));
	if (*m_spring == Vec2{}) m_spring.reset();
}

void UIScrollView::glide(float delta)
{
	Vec2 way = m_movement == Movement::Horizontal ? Vec2{-m_scroll, 0} : Vec2{0, m_scroll};
	const Vec2 step = next_step(way, delta);
	m_scroll = m_movement == Movement::Horizontal ? -way.x : way.y;
	MoveRelative(m_momentum * delta + step);
	m_momentum = m_momentum * (1 - part_of_way(FRICTION, delta));
	const Vec2 back = overscroll_correction();
	if (back == Vec2{}) return;
	if (m_scroll != 0) // wheel scrolling does not overscroll
		MoveRelative(back);
	spring_to(overscroll_correction());
}

} // namespace engine
