/*
 * Answers how long an egg type incubates and how likely it is to be drawn, letting remote
 * variables replace authored numbers for the types named in each switch. Durations and cooldowns
 * are looked up on every call. The weight is instead kept by cache_weight(), so that has to run
 * before Weight() is read for a draw.
 */
#include "game/animals/eggs/egg_definition.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/economy/statistics/statistics.h"
#include "game/rules/rarity_rules.h"

namespace game {

using hadrix::ABVariables;

std::string EggDefinition::DisplayName() const { return engine::Texts::get(m_loc_key_display_name); }
// Depends on the type alone, so definitions of one type for different categories share one range.
Rarity EggDefinition::RarityMin() const { return EnumHelper::get_rarity_min(m_egg_type); }
Rarity EggDefinition::RarityMax() const { return EnumHelper::get_rarity_max(m_egg_type); }
bool EggDefinition::IsBasic() const { return EnumHelper::is_basic(m_egg_type); }

double EggDefinition::IncubateDuration() const
{
	switch (m_egg_type) {
	case EggType::Basic_01_02: return ABVariables::EGG_INCUBATION_DURATION_01_02.Value();
	case EggType::Basic_01_03: return ABVariables::EGG_INCUBATION_DURATION_01_03.Value();
	case EggType::Basic_01_05: return ABVariables::EGG_INCUBATION_DURATION_01_05.Value();
	case EggType::Basic_02_05: return ABVariables::EGG_INCUBATION_DURATION_02_05.Value();
	case EggType::Basic_03_05: return ABVariables::EGG_INCUBATION_DURATION_03_05.Value();
	case EggType::Hybrid: return ABVariables::EGG_INCUBATION_DURATION_HYBRID.Value();
	default: return m_incubate_duration;
	}
}

int32_t EggDefinition::CooldownNum() const
{
	switch (m_egg_type) {
	case EggType::Basic_01_02: return ABVariables::EGG_COOLDOWN_01_02.Value();
	case EggType::Basic_01_03: return ABVariables::EGG_COOLDOWN_01_03.Value();
	case EggType::Basic_01_05: return ABVariables::EGG_COOLDOWN_01_05.Value();
	case EggType::Basic_02_05: return ABVariables::EGG_COOLDOWN_02_05.Value();
	case EggType::Basic_03_05: return ABVariables::EGG_COOLDOWN_03_05.Value();
	// The hybrid egg has no case here and keeps its authored cooldown.
	default: return m_cooldown;
	}
}

static int32_t get_remote_weight(EggType egg_type, int32_t authored_weight)
{
	switch (egg_type) {
	case EggType::Basic_01_02: return ABVariables::EGG_WEIGHT_01_02.Value();
	case EggType::Basic_01_03: return ABVariables::EGG_WEIGHT_01_03.Value();
	case EggType::Basic_01_05: return ABVariables::EGG_WEIGHT_01_05.Value();
	case EggType::Basic_02_05: return ABVariables::EGG_WEIGHT_02_05.Value();
	case EggType::Basic_03_05: return ABVariables::EGG_WEIGHT_03_05.Value();
	default: return authored_weight;
	}
}

void EggDefinition::cache_weight()
{
	// With a cooldown of 3, a type skipped twice is not due and one skipped three times is; a
	// cooldown of 0 is met at once.
	const bool is_due = !IsHybrid() && Statistics::get_num_skipped(m_egg_type) >= CooldownNum();
	m_weight = is_due ? get_remote_weight(m_egg_type, m_weight) : 0;
	// Replaces a value given by set_Weight(), which changes only the cached one.
	m_cached_weight = m_weight;
}

} // namespace game
