// Short effects for the eye.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class VisualEffectsManager : public ManagerSingleton<VisualEffectsManager> {
	COMPONENT(VisualEffectsManager, ManagerSingleton<VisualEffectsManager>)
	static void setup() {}
};

} // namespace game
