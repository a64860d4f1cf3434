// Who hears of the finger.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/core/living.h"
#include "engine/core/math.h"

namespace engine {

class SceneObject;

// What the components of a touched object hear, enabled or not. Derive from it beside the component's base.
class TouchListener {
public:
	virtual ~TouchListener() = default;
	virtual void OnPress(bool /*is_pressed*/) {} // and the release, wherever that happens
	virtual void OnClick() {}                    // released on what was pressed, and nothing was dragged
	virtual void OnDoubleClick() {}              // after the second click
	virtual void OnDragStart() {}                // UITouch::take_drag() makes it a drag of its own
	virtual void OnDrag(Vec2 /*units*/) {} // by so many units of the view; the first time since the press
	virtual void OnDragEnd() {}
	virtual void OnDragOut() {}                      // the finger has left it, or drags something
	virtual void OnDragOver() {}                     // it has come back
	virtual void OnDrop(SceneObject& /*dragged*/) {} // onto it
};

// Follows the one finger. What was pressed keeps it until the release. It is a drag once it has moved some
// way, or has left what was pressed; the scroll view around takes the drag unless the pressed object does.
class UITouch {
public:
	static constexpr float DRAG_THRESHOLD = 10;       // units of the view
	static constexpr double DOUBLE_CLICK_TIME = 0.35; // seconds

	// Every press and every release, also on nothing.
	static Event<SceneObject* /*touched*/, bool /*is_pressed*/>& on_press_event();

	static Vec2 position();                   // where the finger is, or was last: a screen point
	static Vec2 press_position();             // where it was put down
	static void take_drag();                  // something follows the finger: nothing will be clicked
	static void hand_over(SceneObject& heir); // takes the place of what was pressed, as a copy does

	// Tells all components of an active object.
	static void notify(const Ref<SceneObject>& object, const std::function<void(TouchListener&)>& call);
};

} // namespace engine
