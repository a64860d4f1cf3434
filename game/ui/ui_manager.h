// The interface as a whole: its language, its cameras, and what lies behind and above everything.
#pragma once

#include "game/app/manager_singleton.h"
#include "game/enums/backdrop_type.h"

namespace game {

class UIManager : public ManagerSingleton<UIManager> {
	COMPONENT(UIManager, ManagerSingleton<UIManager>)
	static void load_language() {}
	static void setup() {}
	static void show() {} // the first screen
	static void shut_down() {}
	static void refresh_camera_position() {}
	static void enable_backdrop(engine::Component* /*requester*/, BackdropType, bool /*is_instant*/) {}
	static void disable_backdrop(engine::Component* /*requester*/, BackdropType) {}
};

} // namespace game
