// What flies or rises over the screen: rewards on their way to a counter, short texts.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class FlyoffManager : public ManagerSingleton<FlyoffManager> {
	COMPONENT(FlyoffManager, ManagerSingleton<FlyoffManager>)
	// Answers how many seconds the text rises; 0 when it could not be made.
	static float show_flyoff_text(const std::string& /*text*/, engine::SceneObject* /*origin*/) { return 0; }
};

} // namespace game
