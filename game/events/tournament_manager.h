// Contests between players.
#pragma once

#include "game/app/manager_singleton.h"
#include "game/enums/percentile.h"

namespace game {

// Offers the manager's calls without running a contest: setup and refresh do nothing, and the
// percentile is Invalid on every call.
class TournamentManager : public ManagerSingleton<TournamentManager> {
	COMPONENT(TournamentManager, ManagerSingleton<TournamentManager>)
	static void setup() {}
	static void refresh() {}
	static game::Percentile Percentile() { return game::Percentile::Invalid; }
};

} // namespace game
