// All sounds and the music.
#pragma once

#include "game/app/manager_singleton.h"
#include "game/enums/sound_type.h"

namespace game {

class SoundManager : public ManagerSingleton<SoundManager> {
	COMPONENT(SoundManager, ManagerSingleton<SoundManager>)
	static void setup() {}
	static void play_sound(SoundType, float /*delay*/, float /*pitch*/) {}
	static void suspend_audio() {}
	static void restore_audio() {}
};

} // namespace game
