// One task of the player.
#pragma once

#include "engine/core/event.h"
#include "game/enums/quest_category.h"
#include "game/enums/quest_type.h"

namespace game {

class Quest {
public:
	bool IsComplete() const { return false; }
	game::QuestCategory QuestCategory() const { return game::QuestCategory::Invalid; }
	game::QuestType QuestType() const { return game::QuestType::Invalid; }

	static inline engine::Event<const std::shared_ptr<Quest>&> on_quest_progress_event;
};

} // namespace game
