// Short lucky times.
#pragma once

#include "engine/core/event.h"
#include "game/app/manager_singleton.h"

namespace game {

class LuckyEvent;

class LuckyEventManager : public ManagerSingleton<LuckyEventManager> {
	COMPONENT(LuckyEventManager, ManagerSingleton<LuckyEventManager>)
	static void setup() {}
	static void refresh() {}
	static bool IsActive() { return false; } // a lucky time runs, or is paused
	static bool IsPaused() { return false; }
	static void pause_active_time_event() {}
	static void unpause_active_time_event() {}
	static inline engine::Event<> on_lucky_event_complete_event, on_lucky_event_paused_event,
	    on_lucky_event_unpaused_event;
	static inline engine::Event<const std::shared_ptr<LuckyEvent>&> on_lucky_event_claimed_event;
};

} // namespace game
