// Dispatches press, click and drag events to touched objects.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/objects/living.h"
#include "engine/values/math.h"

namespace engine {

class SceneObject;

// Touch callbacks. The components of a touched object receive them even when disabled. Inherit from this in
// addition to the component's base class.
class TouchListener {
public:
	virtual ~TouchListener() = default;
	// The pressed object also gets the release, wherever it happens.
	virtual void OnPress(bool /*is_pressed*/) {}
	virtual void OnClick() {}       // released on the pressed object without a drag
	virtual void OnDoubleClick() {} // after the second click
	virtual void OnDragStart() {}   // call UITouch::take_drag() here to claim the drag
	// Movement in view units; the first call covers all movement since the press.
	virtual void OnDrag(Vec2 /*units*/) {}
	virtual void OnDragEnd() {}
	virtual void OnDragOut() {}                      // the touch left the object, or a drag was claimed
	virtual void OnDragOver() {}                     // the touch returned to the object
	virtual void OnDrop(SceneObject& /*dragged*/) {} // another object was dropped on this one
};

// Tracks the single touch. The pressed object receives its events until release. The touch becomes a drag
// when it has moved by both DRAG_THRESHOLD and DRAG_THRESHOLD_PIXELS, or leaves the object. The enclosing
// scroll view gets the drag unless the pressed object claims it. A cancelled touch ends without a click or a
// drop.
class UITouch {
public:
	static constexpr float DRAG_THRESHOLD = 10;       // units of the view
	static constexpr float DRAG_THRESHOLD_PIXELS = 8; // exceeds DRAG_THRESHOLD in a small window
	static constexpr double DOUBLE_CLICK_TIME = 0.35; // seconds

	// Raised for every press and release. `touched` is null if nothing was hit.
	static Event<SceneObject* /*touched*/, bool /*is_pressed*/>& on_press_event();
	// Raised once in a touch that has moved far enough for a drag, if no object has claimed it.
	static Event<>& on_unclaimed_drag_event();

	static Vec2 position();       // current or last touch position, as a screen point
	static Vec2 press_position(); // where the touch began
	// Returns true from the cancellation of a touch until the next press. Listeners that decide by themselves
	// where an object was dropped must then return it.
	static bool is_canceled();
	static void take_drag();                  // claims the drag for the pressed object; no click follows
	static void hand_over(SceneObject& heir); // makes `heir` the pressed object, such as a dragged copy
	static void begin_late_drag(SceneObject& object); // drags an object that was not ready for the press

	// Calls `call` for each TouchListener component of the object, if the object is active.
	static void notify(const Ref<SceneObject>& object, const std::function<void(TouchListener&)>& call);
};

} // namespace engine
