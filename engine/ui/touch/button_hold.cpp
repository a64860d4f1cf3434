#include "engine/ui/touch/button_hold.h"

#include "engine/core/loop.h"

namespace engine {

void UIButtonHold::OnPress(bool is_pressed)
{
	Base::OnPress(is_pressed);
	m_coroutine_hold.stop();
	if (current() || !is_enabled() || !is_interactable()) return;
	if (is_pressed) {
		m_has_dragged_out = false;
		m_has_been_pressed = true;
		run(m_on_press_events);
		if (is_enabled()) m_coroutine_hold.start(this, wait_for_hold());
	} else if (m_has_been_pressed && !m_has_dragged_out) {
		m_has_been_pressed = false;
		run(m_on_release_events);
	}
}

Routine UIButtonHold::wait_for_hold()
{
	const double end = Loop::current().time().now + m_duration_hold;
	while (Loop::current().time().now < end) co_await next_frame;
	run(m_on_hold_events);
}

void UIButtonHold::OnDragOut()
{
	m_coroutine_hold.stop();
	if (m_has_been_pressed && !m_has_dragged_out) {
		m_has_dragged_out = true;
		run(m_on_drag_out_events);
	}
	Base::OnDragOut();
}

void UIButtonHold::forget_press()
{
	m_has_been_pressed = m_has_dragged_out = false;
	m_coroutine_hold.stop();
}

void UIButtonHold::on_enable()
{
	Base::on_enable();
	forget_press();
}

void UIButtonHold::on_disable()
{
	if (m_has_been_pressed && !m_has_dragged_out) run(m_on_release_events);
	forget_press();
	Base::on_disable();
}

} // namespace engine
