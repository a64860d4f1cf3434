// When the game shows advertisements.
#pragma once

#include "engine/core/function.h"
#include "engine/core/loop.h"
#include "game/base/manager_singleton.h"

namespace game {

class AdManager : public ManagerSingleton<AdManager> {
	COMPONENT(AdManager, ManagerSingleton<AdManager>)
	static void setup() {}
	// Quits, after an advertisement if there is one. Calls back when the player stays.
	static void show_interstitial_and_quit(const std::function<void()>& /*on_cancelled*/)
	{
		engine::Loop::current().quit();
	}
};

} // namespace game
