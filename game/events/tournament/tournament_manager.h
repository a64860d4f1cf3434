// Contests between players.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/feature_state.h"
#include "game/enums/lineage_type.h"
#include "game/enums/percentile.h"

namespace game {

class RewardBundle;

// Placeholder: the tournament schedule, enrollment and leagues are not implemented.
class TournamentManager : public ManagerSingleton<TournamentManager> {
	COMPONENT(TournamentManager, ManagerSingleton<TournamentManager>)
	static void setup() {}
	static void refresh() {}
	static game::FeatureState FeatureState() { return game::FeatureState::Invalid; }
	static bool IsEnrolled() { return false; }
	static bool is_enroll_available(LineageType) { return false; } // Invalid asks for any lineage
	static double get_seconds_until_state(game::FeatureState) { return 0; }
	static LineageType ActiveLineageType() { return LineageType::Invalid; }
	static std::string ActiveLeagueName() { return {}; } // with its sub-tier; empty without a league
	static inline engine::Event<> on_tournament_assign_league_event;
	static inline engine::Event<> on_tournament_enroll_event;
	static inline engine::Event<> on_tournament_state_changed_event;
	static game::Percentile Percentile() { return game::Percentile::Invalid; }
	static game::Percentile PreviousPercentile() { return game::Percentile::Invalid; }
	static int32_t FriendIndex() { return -1; }
	static int32_t PreviousFriendIndex() { return -1; }
	static std::string TournamentID() { return {}; }
	static std::shared_ptr<RewardBundle> unclaimed_reward() { return {}; }
};

} // namespace game
