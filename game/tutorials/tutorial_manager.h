// The steps that teach the game.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/tutorials/tutorial_base.h"

namespace game {

class TutorialManager : public ManagerSingleton<TutorialManager> {
	COMPONENT(TutorialManager, ManagerSingleton<TutorialManager>)
	static inline engine::Ref<TutorialBase> s_current_tutorial;
	static TutorialBase* get_active() { return s_current_tutorial.get(); }
	static void setup() {}
	static void show(std::string_view /*class_name*/) {}
	static bool is_any_active() { return bool(s_current_tutorial); }
	static bool is_active(std::string_view /*class_name*/) { return false; }
	static bool is_any_recent() { return false; }
	static bool is_complete(std::string_view /*class_name*/) { return false; }
	static bool navigate_backwards() { return true; }
	static void validate_disable_input_requests() {}
	static inline engine::Event<> on_tutorial_chain_start_event;
	static inline engine::Event<> on_tutorial_complete_event;
};

} // namespace game
