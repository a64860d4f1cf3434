/*
 * Shows or dismisses itself by testing a quest's category, type and difficulty against its own
 * lists; a null quest fails before its getters are called.
 */
#include "game/quests/ui/widget_quest_type.h"

#include "game/quests/quest.h"
#include "game/util/collection_helper.h"

namespace game {

template<class E> static bool passes(const std::vector<E>& filter, E value)
{
	return filter.empty() || CollectionHelper::contains(filter, value);
}

void WidgetQuestType::populate(const Ptr<Quest>& quest)
{
	if (quest && passes(m_quest_categories, quest->QuestCategory()) &&
	    passes(m_quest_types, quest->QuestType()) && passes(m_difficulties, quest->Difficulty()))
		show();
	else
		dismiss();
}

} // namespace game
