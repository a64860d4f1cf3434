#include "game/quests/quest_definition_category.h"

#include "game/util/collection_helper.h"

namespace game {

Ptr<QuestDefinition> QuestDefinitionCategory::get_definition(const std::string& unique_id) const
{
	return CollectionHelper::find(m_definitions, [&](const Ptr<QuestDefinition>& definition) {
		return definition && definition->UniqueID() == unique_id;
	});
}

} // namespace game
