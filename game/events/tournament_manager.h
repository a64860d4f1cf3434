// Contests between players.
#pragma once

#include "game/app/manager_singleton.h"

namespace game {

class TournamentManager : public ManagerSingleton<TournamentManager> {
	COMPONENT(TournamentManager, ManagerSingleton<TournamentManager>)
	static void setup() {}
	static void refresh() {}
};

} // namespace game
