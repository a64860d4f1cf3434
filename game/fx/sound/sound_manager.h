// All sounds and the music.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/enums/sound_type.h"

namespace game {

// A sound is known by the name of its type.
class SoundManager : public ManagerSingleton<SoundManager> {
	COMPONENT(SoundManager, ManagerSingleton<SoundManager>)
	static void setup();
	// After so many seconds; none while the game is paused.
	static void play_sound(SoundType type, float delay, float pitch);
	static void suspend_audio() {}
	static void restore_audio() {}

private:
	static void play_now(SoundType type, float pitch);
};

} // namespace game
