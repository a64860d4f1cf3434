// One quest and its progress.
#pragma once

#include "engine/core/class.h"
#include "engine/core/event.h"
#include "game/enums/currency_type.h"
#include "game/enums/habitat_type.h"
#include "game/enums/lineage_type.h"
#include "game/enums/quest_category.h"
#include "game/enums/quest_type.h"
#include "game/enums/reward_source.h"
#include "game/enums/tier_type.h"

namespace game {

// Placeholder: the quest's definition, progress and reward are not implemented.
class Quest : public engine::Record {
	RECORD(Quest, engine::Record)
	bool IsComplete() const { return false; }
	game::CurrencyType CurrencyType() const { return game::CurrencyType::Invalid; }
	game::HabitatType HabitatType() const { return game::HabitatType::Invalid; }
	game::LineageType LineageType() const { return game::LineageType::Invalid; }
	TierType RewardTierType() const { return TierType::Invalid; }
	game::QuestCategory QuestCategory() const { return game::QuestCategory::Invalid; }
	game::QuestType QuestType() const { return game::QuestType::Invalid; }
	game::RewardSource RewardSource() const { return game::RewardSource::Invalid; }

	static inline engine::Event<const std::shared_ptr<Quest>&> on_quest_progress_event;
};

} // namespace game
