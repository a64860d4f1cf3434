/*
 * Sorts enum values into groups, steps through ordered tables of ranks and tiers, and turns
 * comparison signs from text into comparisons that can be run. The group tests hold no state, and
 * the wider ones call the narrower ones, so a value added to a narrow group also joins the wider
 * one. Ranks and tiers are found by their place in a constant array, which makes the order of
 * those arrays part of the result. A sign read from data goes through get_comparison_type first,
 * and compare then applies the outcome to two numbers.
 */
#include "game/rules/event_rules.h"

#include "game/enums/animation_type.h"
#include "game/enums/backdrop_type.h"
#include "game/enums/comparison_type.h"
#include "game/enums/lucky_event_type.h"
#include "game/enums/percentile.h"
#include "game/enums/perk_type.h"
#include "game/enums/quest_category.h"
#include "game/enums/state_machine_param_type.h"
#include "game/enums/tier_type.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_helper.h"
#include "game/util/quib_helper.h"

namespace game::EnumHelper {

using QuibHelper::is_any_equal;

bool is_animal(LuckyEventType lucky_event_type)
{
	return is_any_equal(lucky_event_type, LuckyEventType::AnimalMaturation, LuckyEventType::AnimalProfit);
}

bool is_candy(LuckyEventType lucky_event_type)
{
	return is_any_equal(lucky_event_type, LuckyEventType::CandyPlural, LuckyEventType::CandySingle);
}

bool is_currency(LuckyEventType lucky_event_type)
{
	return is_any_equal(lucky_event_type, LuckyEventType::CurrencyPremium, LuckyEventType::CurrencySoft);
}

// Calls is_candy and is_currency instead of listing their values again, so an event type added to
// either becomes instant too. The animal events are not instant.
bool is_instant(LuckyEventType lucky_event_type)
{
	return is_candy(lucky_event_type) || is_currency(lucky_event_type) ||
	       lucky_event_type == LuckyEventType::Egg;
}

bool is_duration(PerkType perk_type)
{
	return is_any_equal(perk_type, PerkType::EggIncubationDuration, PerkType::LuckyEventDuration);
}

bool is_reduction(PerkType perk_type) { return perk_type == PerkType::PriceProduct; }

bool is_egg(QuestCategory quest_category)
{
	return is_any_equal(quest_category, QuestCategory::Egg, QuestCategory::EggStory);
}

// EggStory is both linear and an egg category, while plain Egg is only the latter.
bool is_linear(QuestCategory quest_category)
{
	using enum QuestCategory;
	return is_any_equal(quest_category, EggStory, Festival, Story, VideoEvent);
}

static Percentile get_neighbour(Percentile percentile, int32_t step)
{
	using enum Percentile;
	// Ordered from best to worst, because a step of -1 must lead to the better neighbour: TopTen
	// at 3 moves to TopThree at 2.
	static constexpr Percentile RANKS[] = {TopOne,   TopTwo,    TopThree,  TopTen,    TopTwentyFive,
	                                       TopFifty, TopEighty, TopNinety, TopHundred};
	const int32_t rank = CollectionHelper::index_of(RANKS, percentile);
	// The check on rank must come before the step. A percentile outside the table has rank -1, and
	// one step down would make that 0 and return TopOne. At the ends, value_or_default_enum
	// receives an index outside the table: -1 above TopOne and 9 below TopHundred.
	return rank >= 0 ? value_or_default_enum(RANKS, rank + step) : Invalid;
}

Percentile get_percentile_above(Percentile percentile) { return get_neighbour(percentile, -1); }
Percentile get_percentile_below(Percentile percentile) { return get_neighbour(percentile, 1); }

int32_t get_index(TierType tier_type)
{
	using enum TierType;
	// A tier's place here is the number get_index returns, so inserting a tier shifts the index of
	// those after it.
	static constexpr TierType TIERS[] = {Wood, Stone, Bronze, Silver, Gold, Platinum};
	return CollectionHelper::index_of(TIERS, tier_type);
}

bool is_idle(AnimationType animation_type) { return animation_type == AnimationType::Idle; }

bool is_idle_variation(AnimationType animation_type)
{
	using enum AnimationType;
	return is_any_equal(animation_type, IdleVariation_00, IdleVariation_01, IdleVariation_02,
	                    IdleVariation_03);
}

bool is_idle_or_variation(AnimationType animation_type)
{
	return is_idle(animation_type) || is_idle_variation(animation_type);
}

bool is_walk(AnimationType animation_type) { return animation_type == AnimationType::Walk; }

StateMachineParamType get_param_type(AnimationType animation_type)
{
	using enum AnimationType;
	const bool is_driven = is_idle_or_variation(animation_type) ||
	                       is_any_equal(animation_type, Feed, FeedWait, Walk, Affection, Celebrate, Blink);
	return is_driven ? StateMachineParamType::Bool : StateMachineParamType::Invalid;
}

bool is_tutorial(BackdropType backdrop_type)
{
	return is_any_equal(backdrop_type, BackdropType::Tutorial, BackdropType::TutorialFaint);
}

// Compares exactly, without a tolerance, so 0.1 + 0.2 does not equal 0.3 here. If either number is
// NaN, only NotEqual holds.
bool compare(double a, ComparisonType comparison, double b)
{
	switch (comparison) {
	case ComparisonType::Equal: return a == b;
	case ComparisonType::GreaterThan: return a > b;
	case ComparisonType::GreaterThanOrEqual: return a >= b;
	case ComparisonType::LessThan: return a < b;
	case ComparisonType::LessThanOrEqual: return a <= b;
	case ComparisonType::NotEqual: return a != b;
	// An Invalid comparison ends here, so a condition with an unrecognised sign is not met.
	default: return false;
	}
}

ComparisonType get_comparison_type(std::string_view text)
{
	using enum ComparisonType;
	static constexpr std::pair<std::string_view, ComparisonType> SIGNS[] = {
	    {"=", Equal},    {"==", Equal},           {">", GreaterThan}, {">=", GreaterThanOrEqual},
	    {"<", LessThan}, {"<=", LessThanOrEqual}, {"!", NotEqual}};
	// The whole text has to match, so ">=" cannot be taken for ">" and the order of the rows
	// doesn't matter. A sign with a space around it gives Invalid.
	for (const auto& [sign, comparison] : SIGNS)
		if (text == sign) return comparison;
	return Invalid;
}

} // namespace game::EnumHelper
