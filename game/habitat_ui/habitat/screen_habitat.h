// A habitat with its animals.
#pragma once

#include "game/ui/base/screen_base.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

class ScreenHabitat : public ScreenBase {
	COMPONENT(ScreenHabitat, ScreenBase)
	static bool IsScreenIdle()
	{
		return ScreenManager::is_idle(CLASS_NAME);
	} // it is there, and nothing moves it
	static inline engine::Event<> on_screen_habitat_load_start_event, on_screen_habitat_load_complete_event;
	static inline engine::Event<bool /*is on*/> on_screen_habitat_feed_mode_event;
	static inline engine::Event<bool /*is on*/> on_screen_habitat_move_mode_event;
	// Placeholder: the load routine and the two modes.
	static bool IsFeedMode() { return false; }
	static bool IsMoveMode() { return false; }
	static bool IsLoading() { return false; }

protected:
	void send_events_on_show() override
	{
		on_screen_habitat_load_complete_event();
		ScreenBase::send_events_on_show();
	}
};

} // namespace game
