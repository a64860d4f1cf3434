// Decides when the game shows advertisements.
#pragma once

#include "engine/core/function.h"
#include "engine/core/loop.h"
#include "game/base/manager_singleton.h"

namespace game {

// Placeholder: interstitial advertisements are not implemented.
class AdManager : public ManagerSingleton<AdManager> {
	COMPONENT(AdManager, ManagerSingleton<AdManager>)
	static void setup() {}
	// Quits the game, after an interstitial if one is available. Runs the callback if the player cancels.
	static void show_interstitial_and_quit(const std::function<void()>& /*on_cancelled*/)
	{
		engine::Loop::current().quit();
	}
};

} // namespace game
