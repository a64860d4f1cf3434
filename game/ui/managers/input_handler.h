// Tracks the touch state of each frame and raises events for the device's keys.
#pragma once

#include "engine/core/event.h"
#include "engine/values/math.h"
#include "game/base/manager_singleton.h"
#include "game/enums/input_state.h"

namespace game {

class InputHandler : public ManagerSingleton<InputHandler> {
	COMPONENT(InputHandler, ManagerSingleton<InputHandler>)

	static game::InputState InputState() { return s_input_state; }
	static float IdleTime() { return s_idle_time; }        // seconds without a touch; includes paused time
	static bool is_touching() { return s_idle_time <= 0; } // the player may hold a candy or an animal
	static inline engine::Vec2 WorldPoint; // for callers to set; the handler itself never changes it

	static inline engine::Event<> on_input_back_button_event;
	static inline engine::Event<> on_input_menu_button_event;
	static inline engine::Event<> on_input_enter_button_event;
	static inline engine::Event<game::InputState /*previous*/, game::InputState> on_input_changed_event;

protected:
	void on_frame(float delta) override;

private:
	static inline game::InputState s_input_state = game::InputState::Invalid;
	static inline float s_idle_time = 0;
};

} // namespace game
