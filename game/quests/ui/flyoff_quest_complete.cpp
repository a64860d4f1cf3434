/*
 * Passes the reward's tier to the reward widget, using Invalid when the data holds none.
 */
#include "game/quests/ui/flyoff_quest_complete.h"

#include "game/enums/tier_type.h"
#include "game/rewards/ui/widget_reward.h"

namespace game {

void FlyoffQuestComplete::populate(const engine::Value& data)
{
	if (m_widget_reward) m_widget_reward->populate(data.get_if_enum<TierType>().value_or(TierType::Invalid));
}

} // namespace game
