#include "game/animals/eggs/ui/flyoff_egg.h"

#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/rewards/reward_definition_kinds.h"

namespace game {

void FlyoffEgg::populate(const engine::Value& data)
{
	if (!m_widget_egg_info) return;
	if (const Ptr<Egg> egg = data.record<Egg>())
		m_widget_egg_info->populate(egg);
	else if (const Ptr<EggDefinition> definition = data.record<EggDefinition>())
		m_widget_egg_info->populate(definition);
	else if (const Ptr<RewardDefinitionEgg> reward = data.record<RewardDefinitionEgg>())
		m_widget_egg_info->populate(reward);
}

} // namespace game
