/*
 * Lists what a tournament prize pays and turns its percentile into localized text.
 */
#include "game/events/tournament/tournament_reward.h"

#include "engine/content/texts.h"
#include "game/text/string_cache.h"

namespace game {

RewardDefinitions TournamentReward::Rewards() const
{
	return m_rewards ? m_rewards->Definitions() : RewardDefinitions();
}

std::string TournamentReward::get_display_name(game::Percentile percentile)
{
	// Checked first because the value selects an entry in the key table below.
	if (percentile == game::Percentile::Invalid || !engine::is_declared(percentile))
		return StringCache::ERROR_NULL;
	return engine::Texts::get(StringCache::KEYS_DISPLAY_NAME_PERCENTILE[percentile]);
}

} // namespace game
