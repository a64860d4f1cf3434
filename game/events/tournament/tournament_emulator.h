// Lets a developer play a tournament without the server.
#pragma once

#include "engine/values/date.h"
#include "game/events/tournament/tournament_contestant.h"

namespace game {

class TournamentLeauge;
struct TournamentLeaderboard;

// While TournamentManager::IsEmulating(), the manager takes its dates and standings from here. The rivals are
// a field of random contestants, which is kept in memory only.
class TournamentEmulator {
public:
	static constexpr int32_t NUM_CONTESTANTS = 500;
	static constexpr const char* SAVE_KEY_DATE_ACTIVE = "TournamentEmulator::DateActive";
	static constexpr const char* TOURNAMENT_ID = "TournamentEmulator";

	static engine::Date DateActive(); // the current date until one is set
	static void set_DateActive(engine::Date date);

	// A bucket that get_percentile() returns whatever the profit; Invalid for no override.
	static inline Percentile PercentileOverride = Percentile::Invalid;
	static void cycle_percentile_override(); // steps through 0 to 100, then back to Invalid

	// Replaces the field and returns it, best first. Without a league it returns null and keeps the field.
	static const TournamentContestants* build_contestants(const Ptr<TournamentLeauge>& league);
	// The decimal exponent is at least 10, and below `exponent_max` where that allows it.
	static double get_random_profit_per_second(int32_t exponent_min, int32_t exponent_max);
	static double get_random_profit_per_second(const TournamentLeauge& league);

	static Percentile get_percentile(double profit_per_second);
	// These two ignore the league, because there is only one field.
	static TournamentContestants get_global_contestants(const Ptr<TournamentLeauge>& league,
	                                                    Percentile percentile);
	static Ptr<TournamentContestant> get_global_contestant(const Ptr<TournamentLeauge>& league,
	                                                       Percentile percentile, bool is_first);
	static TournamentContestants get_friends();
	static Ptr<TournamentLeaderboard> get_leaderboard();

private:
	static inline TournamentContestants s_contestants;
};

} // namespace game
