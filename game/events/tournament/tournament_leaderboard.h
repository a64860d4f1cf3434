// The standings around the player, as of one request.
#pragma once

#include "game/events/tournament/tournament_contestant.h"

#include <optional>

namespace game {

// Any part may be missing.
struct TournamentLeaderboard {
	std::optional<TournamentContestants> Friends; // best first, the player included
	std::optional<TournamentContestants> Global;  // the player's neighbours within the same bucket
	Ptr<TournamentContestant> ContestantAbove;    // the last of the next better bucket
	Ptr<TournamentContestant> ContestantBelow;    // the first of the next worse bucket

	bool IsGlobalEmpty() const
	{
		return !ContestantAbove && !ContestantBelow && (!Global || Global->empty());
	}
};

} // namespace game
