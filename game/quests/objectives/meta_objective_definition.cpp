/*
 * Looks up the track's title by its text key and takes its reward source from the final reward's
 * pool.
 */
#include "game/quests/objectives/meta_objective_definition.h"

#include "engine/content/texts.h"
#include "game/rewards/reward_pool.h"
#include "game/util/math_helper_quib.h"

namespace game {

RewardSource MetaObjectiveDefinition::RewardSource() const
{
	return m_rewards ? m_rewards->RewardSource() : RewardSource::Invalid;
}

std::string MetaObjectiveDefinition::DisplayName() const
{
	return engine::Texts::get(m_loc_key_display_name);
}
// Tracks sort by the balance that unlocks them.
int32_t MetaObjectiveDefinition::SortOrder() const { return MathHelperQuib::to_int(m_prerequisite); }

} // namespace game
