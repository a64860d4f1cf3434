// Times in which videos bring more.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class VideoEventManager : public ManagerSingleton<VideoEventManager> {
	COMPONENT(VideoEventManager, ManagerSingleton<VideoEventManager>)
	static void setup() {}
};

} // namespace game
