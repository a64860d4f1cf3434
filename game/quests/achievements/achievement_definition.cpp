/*
 * Looks up tiers by index and passes localization on to them, allowing for short lists and null
 * entries.
 */
#include "game/quests/achievements/achievement_definition.h"

#include "framework/runtime/collections/list_extensions.h"

namespace game {

Ptr<AchievementTierDefinition> AchievementDefinition::get_tier(int32_t index) const
{
	return hadrix::ListExtensions::value_or_default(m_tiers, index);
}

void AchievementDefinition::localize_strings()
{
	for (const Ptr<AchievementTierDefinition>& tier : m_tiers)
		if (tier) tier->localize_strings();
}

} // namespace game
