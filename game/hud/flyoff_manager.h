// What flies or rises over the screen: rewards on their way to a counter, short texts.
#pragma once

#include "game/app/manager_singleton.h"
#include "game/enums/flyoff_depth.h"

namespace game {

class FlyoffManager : public ManagerSingleton<FlyoffManager> {
	COMPONENT(FlyoffManager, ManagerSingleton<FlyoffManager>)
	// Answers how many seconds the text rises; 0 when it could not be made.
	static float show_flyoff_text(const std::string& /*text*/, engine::SceneObject* /*origin*/) { return 0; }
	static void skip_all() {} // to their ends
	static void toggle_depth(FlyoffDepth, bool /*is_visible*/) {}
	static void toggle_all_depths(bool /*is_visible*/) {}
};

} // namespace game
