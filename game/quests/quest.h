// A task for the player.
#pragma once

#include "engine/core/class.h"
#include "game/enums/currency_type.h"
#include "game/enums/quest_type.h"
#include "game/enums/reward_source.h"

namespace game {

class Quest : public engine::Record {
	RECORD(Quest, engine::Record)
	game::CurrencyType CurrencyType() const { return game::CurrencyType::Invalid; }
	game::RewardSource RewardSource() const { return game::RewardSource::Invalid; }
	game::QuestType QuestType() const { return game::QuestType::Invalid; }
};

} // namespace game
