// Repeats a click on its object while the player holds it down.
#pragma once

#include "engine/ui/touch/touch.h"
#include "framework/runtime/lifecycle/coroutine_behaviour.h"

#include <optional>
#include <string>

namespace game {

class OnClickRepeater : public hadrix::CoroutineBehaviour, public engine::TouchListener {
	COMPONENT(OnClickRepeater, hadrix::CoroutineBehaviour)
	FIELDS(m_message, m_delay, m_click_rate)

	static constexpr const char* ON_CLICK = "OnClick";
	static constexpr const char* ON_PRESS = "OnPress";

	// The message sent to the object: ON_CLICK or ON_PRESS.
	const std::string& Message() const { return m_message; }
	void set_Message(std::string message) { m_message = std::move(message); }
	float Delay() const { return m_delay; }          // seconds before the first repeat
	float ClickRate() const { return m_click_rate; } // seconds between repeats
	// These setters have no effect after the first press.
	void set_Delay(float seconds) { m_delay = seconds; }
	void set_ClickRate(float seconds) { m_click_rate = seconds; }

	void OnPress(bool is_pressed) override;

private:
	engine::Routine repeat();
	void send();

	std::string m_message = ON_CLICK;
	float m_delay = 0;
	float m_click_rate = 0;
	std::optional<engine::Wait> m_wait_for_delay;
	std::optional<engine::Wait> m_wait_for_seconds;
	engine::RoutineSlot m_coroutine_repeat;
	bool m_is_sending = false;
};

} // namespace game
