/*
 * Turns a game event's loose arguments into the fields that quests compare. set() clears the
 * record, reads each enumeration by its type, then the amount, and lastly AuxValue for candy and
 * combo events.
 */
#include "game/quests/quest_meta_data.h"

#include "game/board/candy.h"
#include "game/board/candy_definition.h"

namespace game {

// The type of each field selects the argument to read, so one call serves unrelated enumerations.
template<class... E> static void read_enums(const Arguments& arguments, E&... fields)
{
	((fields = EnumHelper::get_enum(arguments, E::Invalid)), ...);
}

void QuestMetaData::set(game::QuestType quest_type, const Arguments& arguments)
{
	// AuxValue is written only for some events, so an earlier level would otherwise survive.
	clear();
	QuestType = quest_type;
	read_enums(arguments, AnimalCategory, AnimalEvolutionLine, AnimalType, CurrencyType, EggType,
	           FestivalType, HabitatCategory, HabitatType, IncentType, LineageType, LuckyEventType,
	           ProductType, Rarity, RewardSource, TierType);
	Value = QuibHelper::get_double(arguments, -1, 0);
	if (Value <= 0) Value = QuibHelper::get_int(arguments, -1, -1);

	if (quest_type == game::QuestType::MergeCandy || ProductType == game::ProductType::Candy ||
	    ProductType == game::ProductType::CandyUpgrade)
		set_candy_level(arguments);
	// Runs after the level, so the combo length wins when an event qualifies for both.
	if (quest_type == game::QuestType::MergeCombo) set_candy_merge_combo(arguments);
}

void QuestMetaData::set_candy_level(const Arguments& arguments)
{
	if (const Ptr<Candy> candy = QuibHelper::get<Candy>(arguments))
		AuxValue = candy->Level();
	else if (const Ptr<CandyDefinition> definition = QuibHelper::get<CandyDefinition>(arguments))
		AuxValue = definition->Level();
	else if (const auto merge = QuibHelper::get<CandyMergeArgument>(arguments);
	         merge && merge->Merge.Candy_00)
		AuxValue = merge->Merge.Candy_00->Level();
}

void QuestMetaData::set_candy_merge_combo(const Arguments& arguments)
{
	if (const auto merge = QuibHelper::get<CandyMergeArgument>(arguments))
		AuxValue = merge->Merge.ComboLength;
}

} // namespace game
