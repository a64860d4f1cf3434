#include "engine/ui/touch/touch.h"

#include "engine/core/guarded.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/render/view.h"
#include "engine/ui/touch/hit_test.h"
#include "engine/ui/touch/late_taps.h"
#include "engine/ui/touch/scroll_view.h"

#include <algorithm>

namespace engine {

namespace {

struct Finger {
	Ref<SceneObject> pressed, over;
	Ref<UIScrollView> scroll_view; // around what was pressed
	Vec2 start, position;          // screen points
	Vec2 dragged_to;               // position at the last drag event
	bool is_dragging = false, is_taken = false, is_scrolling = false, is_out = false;
	bool has_gone_far = false, is_canceled = false;
	bool is_late = false; // see is_late_tap(); it can drag, but clicks nothing

	Ref<SceneObject> clicked; // last
	double click_time = 0;

	void press(SceneObject* object);
	void tell_press(bool is_pressed);
	void follow(SceneObject* object);
	bool is_far() const; // true if it has moved far enough for a drag
	void begin_drag();
	void offer_drag();
	void begin_late_drag(SceneObject& object);
	void leave();
	void release();
	void click();
};

Finger s_finger;

void Finger::press(SceneObject* object)
{
	pressed = over = object;
	scroll_view = object ? UIScrollView::around(*object) : nullptr;
	start = dragged_to = position;
	is_dragging = is_taken = is_scrolling = is_out = has_gone_far = is_canceled = false;
	UITouch::on_press_event()(object, true);
	tell_press(true);
}

void Finger::tell_press(bool is_pressed)
{
	if (scroll_view) scroll_view->Press(is_pressed);
	UITouch::notify(pressed, [=](TouchListener& l) { l.OnPress(is_pressed); });
}

void Finger::follow(SceneObject* object)
{
	over = object;
	if (!is_dragging && (is_taken || over != pressed || is_far())) begin_drag();
	if (!is_taken && is_far() && !std::exchange(has_gone_far, true)) offer_drag();
	if (over != pressed) {
		leave();
	} else if (is_out && !is_taken) {
		is_out = false;
		UITouch::notify(pressed, [](TouchListener& l) { l.OnDragOver(); });
	}
	if (!is_dragging || position == dragged_to) return;
	const Vec2 units = (position - std::exchange(dragged_to, position)) / View::main().scale();
	if (is_scrolling && scroll_view) scroll_view->Drag(units);
	UITouch::notify(pressed, [=](TouchListener& l) { l.OnDrag(units); });
}

bool Finger::is_far() const
{
	const float threshold =
	    std::max(UITouch::DRAG_THRESHOLD * View::main().scale(), UITouch::DRAG_THRESHOLD_PIXELS);
	return (position - start).length() > threshold;
}

void Finger::begin_drag()
{
	is_dragging = true;
	UITouch::notify(pressed, [](TouchListener& l) { l.OnDragStart(); });
	if (is_taken || !scroll_view || !scroll_view->can_move()) return;
	is_scrolling = true;
	UITouch::take_drag();
}

// The touch has moved far enough for a drag, but has pressed nothing that can be dragged. A late tap has
// pressed nothing at all.
void Finger::offer_drag()
{
	const Ref<SceneObject> ignored = is_late ? hit_test(start).object : nullptr;
	if (ignored) begin_late_drag(*ignored);
	if (!is_taken) UITouch::on_unclaimed_drag_event()();
}

void Finger::begin_late_drag(SceneObject& object)
{
	pressed = &object;
	scroll_view = UIScrollView::around(object);
	dragged_to = start;
	is_out = false;
	tell_press(true);
	begin_drag();
}

void Finger::leave()
{
	if (std::exchange(is_out, true)) return;
	UITouch::notify(pressed, [](TouchListener& l) { l.OnDragOut(); });
}

void Finger::release()
{
	UITouch::on_press_event()(pressed.get(), false);
	tell_press(false);
	const bool is_on_it = pressed && over == pressed;
	if (is_taken && !is_scrolling && !is_canceled && pressed && !is_on_it)
		UITouch::notify(over, [&](TouchListener& l) { l.OnDrop(*pressed); });
	if (is_dragging || is_taken) UITouch::notify(pressed, [](TouchListener& l) { l.OnDragEnd(); });
	if (is_on_it && !is_taken && !is_canceled && !is_late) click();
}

void Finger::click()
{
	const double now = Loop::current().time().unscaled_now;
	const bool is_second = clicked == pressed && now - click_time <= UITouch::DOUBLE_CLICK_TIME;
	clicked = is_second ? nullptr : pressed;
	click_time = now;
	UITouch::notify(pressed, [](TouchListener& l) { l.OnClick(); });
	if (is_second) UITouch::notify(pressed, [](TouchListener& l) { l.OnDoubleClick(); });
}

SceneObject* touchable_at(Vec2 screen_point) { return hit_test(screen_point).object.get(); }

void follow_input()
{
	const Input& input = Input::current();
	if (input.wheel() != 0)
		if (SceneObject* const object = touchable_at(input.pointer()))
			if (const auto scroll_view = UIScrollView::around(*object)) scroll_view->Scroll(input.wheel());
	const auto& touch = input.touch();
	if (!touch) return;
	s_finger.position = touch->position;
	SceneObject* const object = touchable_at(touch->position);
	if (touch->phase == TouchPhase::Began) {
		s_finger.is_late = is_late_tap(touch->position);
		if (!s_finger.is_late) stop_ignoring_taps();
		return s_finger.press(s_finger.is_late ? nullptr : object);
	}
	s_finger.is_canceled = touch->phase == TouchPhase::Canceled;
	if (!s_finger.is_canceled) s_finger.follow(object);
	if (touch->is_over()) s_finger.release();
}

const auto s_hook = (Input::current().on_update_event.add<&follow_input>(), 0);

} // namespace

Event<SceneObject*, bool>& UITouch::on_press_event()
{
	static auto& event = *new Event<SceneObject*, bool>;
	return event;
}

Event<>& UITouch::on_unclaimed_drag_event()
{
	static auto& event = *new Event<>;
	return event;
}

Vec2 UITouch::position() { return s_finger.position; }
Vec2 UITouch::press_position() { return s_finger.start; }
bool UITouch::is_canceled() { return s_finger.is_canceled; }
void UITouch::hand_over(SceneObject& heir) { s_finger.pressed = &heir; }
void UITouch::begin_late_drag(SceneObject& object) { s_finger.begin_late_drag(object); }

void UITouch::take_drag()
{
	s_finger.is_taken = true;
	s_finger.leave();
}

void UITouch::notify(const Ref<SceneObject>& object, const std::function<void(TouchListener&)>& call)
{
	if (!object || !object->active_in_hierarchy()) return;
	std::vector<Ref<Component>> listeners; // a snapshot: callbacks may add or destroy components
	for (const auto& component : object->components()) listeners.push_back(component.get());
	for (const Ref<Component>& component : listeners)
		if (auto* const listener = dynamic_cast<TouchListener*>(component.get()))
			guarded(component, [&] { call(*listener); });
}

} // namespace engine
