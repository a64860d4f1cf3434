// The festivals of the year.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class FestivalManager : public ManagerSingleton<FestivalManager> {
	COMPONENT(FestivalManager, ManagerSingleton<FestivalManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
