// A part of a quest's widget that only some quests show.
#pragma once

#include "game/enums/difficulty.h"
#include "game/enums/quest_category.h"
#include "game/enums/quest_type.h"
#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

#include <vector>

namespace game {

class Quest;

// Shown for a quest that passes all three lists. An empty list lets every quest pass.
class WidgetQuestType : public WidgetBase {
	COMPONENT(WidgetQuestType, WidgetBase)
	FIELDS(m_difficulties, m_quest_categories, m_quest_types)

	void populate(const Ptr<Quest>& quest); // null dismisses it

private:
	std::vector<Difficulty> m_difficulties;
	std::vector<QuestCategory> m_quest_categories;
	std::vector<QuestType> m_quest_types;
};

} // namespace game
