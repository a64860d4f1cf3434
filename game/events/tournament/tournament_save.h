// The saved values of TournamentManager, shared by its source files. Other code asks the manager.
#pragma once

#include "game/base/saved_time.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/save/saved.h"
#include "game/util/enum_helper.h"

namespace game::TournamentSave {

// Binds the tournament's persistent values to their save keys. Values that exist once are shared
// inline objects, while leagues, profits and the cached date are kept per lineage. For those, a
// function builds a Saved object on each call with the lineage's name in its key, and callers read
// or assign through that temporary.
inline constexpr int32_t NO_INDEX = TournamentManager::DEFAULT_FRIEND_INDEX;

inline Saved<std::string> id{"TournamentManager::ID"};
inline Saved<std::string> pending{"TournamentManager::Pending"};
inline Saved<LineageType> lineage_type{"TournamentManager::LineageType", LineageType::Invalid};
inline Saved<Percentile> percentile{"TournamentManager::Percentile", Percentile::Invalid};
inline Saved<Percentile> previous_percentile{"TournamentManager::PercentilePrevious", Percentile::TopHundred};
// The default is also the upper bound, so NO_INDEX doubles as the mark for no known place.
inline Saved<int32_t> friend_index{"TournamentManager::FriendIndex", NO_INDEX, {0, NO_INDEX}};
inline Saved<int32_t> previous_friend_index{
    "TournamentManager::FriendIndexPrevious", NO_INDEX, {0, NO_INDEX}};
inline Saved<bool> is_reward_claimed{"TournamentManager::RewardClaimed"};
inline Saved<bool> is_emulating{"TournamentManager::IsEmulating"};

// ---- One value for each lineage

inline std::string key(const char* name, LineageType lineage)
{
	// The enum entry's name becomes part of the key, so renaming one would cut it off from its
	// stored values.
	return name + EnumHelper::get_string(lineage);
}

inline Saved<TierType> tier_type(LineageType lineage)
{
	// A lineage without a saved league starts in Bronze.
	return Saved<TierType>{key("TournamentManager::TierType", lineage), TierType::Bronze};
}
inline Saved<SubTier> sub_tier(LineageType lineage)
{
	return Saved<SubTier>{key("TournamentManager::SubTier", lineage), SubTier::_00};
}
inline SavedDate date_cached(LineageType lineage)
{
	return SavedDate{key("TournamentManager::DateCached", lineage), in_past};
}
inline Saved<double> profit_max(LineageType lineage)
{
	return Saved<double>{key("TournamentManager::ProfitMax", lineage), 0, {.min = 0}};
}
inline Saved<double> profit_start(LineageType lineage)
{
	return Saved<double>{key("TournamentManager::ProfitStart", lineage), 0, {.min = 0}};
}

} // namespace game::TournamentSave
