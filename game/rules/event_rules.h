// Lucky events, perks, quests, ranks, animations and backdrops by kind, and comparisons named in data.
#pragma once

#include <cstdint>
#include <string_view>

namespace game {

enum class AnimationType : int32_t;
enum class BackdropType : int32_t;
enum class ComparisonType : int32_t;
enum class LuckyEventType : int32_t;
enum class Percentile : int32_t;
enum class PerkType : int32_t;
enum class QuestCategory : int32_t;
enum class StateMachineParamType : int32_t;
enum class TierType : int32_t;

namespace EnumHelper {

bool is_animal(LuckyEventType lucky_event_type);
bool is_candy(LuckyEventType lucky_event_type);
bool is_currency(LuckyEventType lucky_event_type);
bool is_instant(LuckyEventType lucky_event_type); // false for timed events

bool is_duration(PerkType perk_type);
bool is_reduction(PerkType perk_type);

bool is_egg(QuestCategory quest_category);
bool is_linear(QuestCategory quest_category); // its quests come in a fixed order

Percentile get_percentile_above(Percentile percentile); // the next better one
Percentile get_percentile_below(Percentile percentile);
int32_t get_index(TierType tier_type); // Wood 0 to Platinum 5, else -1

bool is_idle(AnimationType animation_type);
bool is_idle_variation(AnimationType animation_type);
bool is_idle_or_variation(AnimationType animation_type);
bool is_walk(AnimationType animation_type);
StateMachineParamType get_param_type(AnimationType animation_type); // the animator parameter type

bool is_tutorial(BackdropType backdrop_type);

bool compare(double a, ComparisonType comparison, double b);
ComparisonType get_comparison_type(std::string_view text); // "=", "==", ">", ">=", "<", "<=", "!"

} // namespace EnumHelper
} // namespace game
