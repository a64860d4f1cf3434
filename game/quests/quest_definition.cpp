#include "game/quests/quest_definition.h"

#include "game/events/festival/festival_manager.h"
#include "game/quests/quest_manager.h"
#include "game/rules/event_rules.h"

namespace game {

bool QuestDefinition::IsLinear() const { return EnumHelper::is_linear(m_quest_category); }

TierType QuestDefinition::RewardTierType() const
{
	const bool has_pool = m_reward_pool && m_reward_pool->TierType() != TierType::Invalid &&
	                      m_reward_pool->NumDefinitions() > 0;
	return has_pool ? m_reward_pool->TierType() : m_reward_tier_type;
}

void QuestDefinition::cache_weight()
{
	m_weight_cached = 0;
	if (!QuestManager::is_available(this)) return;
	m_weight_cached = m_weight_festival > 0 && FestivalManager::IsActive() ? m_weight_festival : m_weight;
}

} // namespace game
