// All sounds and the music.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class SoundManager : public ManagerSingleton<SoundManager> {
	COMPONENT(SoundManager, ManagerSingleton<SoundManager>)
	static void setup() {}
};

} // namespace game
