// Short lucky times.
#pragma once

#include "engine/core/event.h"
#include "game/app/manager_singleton.h"

namespace game {

// Lets other code listen for claimed lucky events through a static event that carries the event;
// setup and refresh do nothing.
class LuckyEvent;

class LuckyEventManager : public ManagerSingleton<LuckyEventManager> {
	COMPONENT(LuckyEventManager, ManagerSingleton<LuckyEventManager>)
	static void setup() {}
	static void refresh() {}
	static inline engine::Event<const std::shared_ptr<LuckyEvent>&> on_lucky_event_claimed_event;
};

} // namespace game
