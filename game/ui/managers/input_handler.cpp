#include "game/ui/managers/input_handler.h"

#include "engine/input/input.h"
#include "game/app/main.h"

namespace game {

using State = game::InputState;

static State read_state()
{
	const auto& touch = engine::Input::current().touch();
	if (Main::IsPaused() || !touch) return State::None;
	switch (touch->phase) {
	case engine::TouchPhase::Began: return State::NewTouch;
	case engine::TouchPhase::Moved: return State::Drag;
	case engine::TouchPhase::Stationary: return State::Hold;
	case engine::TouchPhase::Ended: return State::Release;
	default: return State::None;
	}
}

void InputHandler::on_frame(float delta)
{
	using engine::Key;
	const engine::Input& input = engine::Input::current();
	if (input.was_released(Key::Escape)) on_input_back_button_event();
	if (input.was_released(Key::Menu) || input.was_released(Key::RightControl)) on_input_menu_button_event();
	if (input.was_released(Key::Return) || input.was_released(Key::KeypadEnter))
		on_input_enter_button_event();

	const State previous = std::exchange(s_input_state, read_state());
	s_idle_time = s_input_state == State::None ? s_idle_time + delta : 0;
	if (s_input_state != previous) on_input_changed_event(previous, s_input_state);
}

} // namespace game
