// A game event, described for the quests that may count it.
#pragma once

#include "engine/objects/record.h"
#include "game/board/candy_merge_data.h"
#include "game/quests/quest_definition.h"
#include "game/util/arguments.h"

namespace game {

// Carries a merge in an argument list, which holds only records.
struct CandyMergeArgument : engine::Record {
	explicit CandyMergeArgument(CandyMergeData merge) : Merge(std::move(merge)) {}
	CandyMergeData Merge;
};

// A field that the event says nothing about is Invalid.
class QuestMetaData {
public:
	// Each enumeration takes the first argument of its type. The amount is the first double if that is above
	// 0, else the first integer, else -1.
	void set(game::QuestType quest_type, const Arguments& arguments);
	void clear() { *this = {}; }
	void set_candy_level(const Arguments& arguments); // of a candy, a candy definition or a merged pair
	void set_candy_merge_combo(const Arguments& arguments);

	game::AnimalCategory AnimalCategory = game::AnimalCategory::Invalid;
	game::AnimalEvolutionLine AnimalEvolutionLine = game::AnimalEvolutionLine::Invalid;
	game::AnimalType AnimalType = game::AnimalType::Invalid;
	int32_t AuxValue = 0; // a candy level or the length of a combo
	game::CurrencyType CurrencyType = game::CurrencyType::Invalid;
	game::EggType EggType = game::EggType::Invalid;
	game::FestivalType FestivalType = game::FestivalType::Invalid;
	game::HabitatCategory HabitatCategory = game::HabitatCategory::Invalid;
	game::HabitatType HabitatType = game::HabitatType::Invalid;
	game::IncentType IncentType = game::IncentType::Invalid;
	game::LineageType LineageType = game::LineageType::Invalid;
	game::LuckyEventType LuckyEventType = game::LuckyEventType::Invalid;
	game::ProductType ProductType = game::ProductType::Invalid;
	game::QuestType QuestType = game::QuestType::Invalid;
	game::Rarity Rarity = game::Rarity::Invalid;
	game::RewardSource RewardSource = game::RewardSource::Invalid;
	game::TierType TierType = game::TierType::Invalid;
	double Value = 0; // the amount of progress
};

} // namespace game
