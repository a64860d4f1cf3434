// The steps that teach the game.
#pragma once

#include "engine/core/event.h"
#include "game/app/manager_singleton.h"
#include "game/tutorials/tutorial_base.h"

namespace game {

class TutorialManager : public ManagerSingleton<TutorialManager> {
	COMPONENT(TutorialManager, ManagerSingleton<TutorialManager>)
	static inline engine::Ref<TutorialBase> s_current_tutorial;
	static TutorialBase* get_active() { return s_current_tutorial.get(); }
	static bool is_any_recent() { return false; }
	static inline engine::Event<> on_tutorial_chain_start_event;
	static inline engine::Event<> on_tutorial_complete_event;
};

} // namespace game
