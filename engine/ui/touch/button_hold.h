// A button that can be held.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/touch/button.h"

namespace engine {

// Runs callbacks on press, after being held for m_duration_hold, on release, and when the touch leaves it. It
// never runs on_click().
class UIButtonHold : public UIButton {
	COMPONENT(UIButtonHold, UIButton)
	FIELDS(m_duration_hold, m_on_press_events, m_on_hold_events, m_on_release_events, m_on_drag_out_events)

public:
	CallbackList& OnPressEvents() { return m_on_press_events; }
	CallbackList& OnHoldEvents() { return m_on_hold_events; }
	CallbackList& OnReleaseEvents() { return m_on_release_events; }
	CallbackList& OnDragOutEvents() { return m_on_drag_out_events; }

	void OnPress(bool is_pressed) override;
	void OnClick() override {}
	void OnDragOut() override;

protected:
	void on_enable() override;
	void on_disable() override;

private:
	Routine wait_for_hold();
	void forget_press();

	float m_duration_hold = 0.5f; // seconds
	CallbackList m_on_press_events;
	CallbackList m_on_hold_events;
	CallbackList m_on_release_events;
	CallbackList m_on_drag_out_events;
	RoutineSlot m_coroutine_hold;
	bool m_has_been_pressed = false;
	bool m_has_dragged_out = false;
};

} // namespace engine
