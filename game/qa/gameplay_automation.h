// A bot that plays the game on a developer's device, to find crashes.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

// Taps one random button at intervals. Its taps take the same way as a finger's, so input locks and dimmers
// hold for it too. It leaves out unavailable buttons and those that quit the game.
class GameplayAutomation : public ManagerSingleton<GameplayAutomation> {
	COMPONENT(GameplayAutomation, ManagerSingleton<GameplayAutomation>)
	FIELDS(m_interval)

	static void start(); // does nothing while it runs
	static bool IsActive() { return bool(s_coroutine_play); }

private:
	static engine::Routine play_routine();

	static inline engine::RoutineSlot s_coroutine_play;
	float m_interval = 0.5f; // seconds between two taps
};

} // namespace game
