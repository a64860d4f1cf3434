#include "game/ui/helpers/on_click_repeater.h"

#include "engine/objects/scene_object.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"

namespace game {

void OnClickRepeater::OnPress(bool is_pressed)
{
	if (m_is_sending) return; // This press was sent by send().
	stop_routines();
	if (is_pressed && is_enabled())
		hadrix::CoroutineHelper::start_coroutine(this, repeat(), m_coroutine_repeat);
}

engine::Routine OnClickRepeater::repeat()
{
	if (!m_wait_for_delay) m_wait_for_delay = engine::after(m_delay);
	if (!m_wait_for_seconds) m_wait_for_seconds = engine::after(m_click_rate);
	co_await *m_wait_for_delay;
	for (;;) {
		send();
		co_await *m_wait_for_seconds;
	}
}

void OnClickRepeater::send()
{
	m_is_sending = true;
	engine::UITouch::notify(&object(), [this](engine::TouchListener& listener) {
		if (m_message == ON_PRESS)
			listener.OnPress(true);
		else if (m_message == ON_CLICK)
			listener.OnClick();
	});
	m_is_sending = false;
}

} // namespace game
