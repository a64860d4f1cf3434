/*
 * Turns authored numbers and remote settings into the values that events are drawn and rolled
 * with. Weight() returns a cached copy that depends on the player's level, so cache_weight() must
 * run after the level, the requirement or the weight changes.
 */
#include "game/events/lucky/lucky_event_definition.h"

#include "game/economy/player/player_manager.h"
#include "game/text/string_cache.h"
#include "game/util/enum_helper.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr double COEFFICIENT_MIN = 2;

std::string LuckyEventDefinition::DisplayName() const
{
	return StringCache::DISPLAY_NAMES_LUCKY_EVENT_TYPE[m_lucky_event_type];
}

std::string LuckyEventDefinition::get_sort_string(SortType type) const
{
	if (type == SortType::EnumName) return std::string(EnumHelper::get_string(m_lucky_event_type));
	return DefinitionBase::get_sort_string(type);
}

void LuckyEventDefinition::cache_weight()
{
	// Below the required level the weight is 0. The requirement starts at INT32_MAX, so a kind
	// that is given none stays at 0.
	m_cached_weight = PlayerManager::Level() >= m_player_level_requirement ? m_weight : 0;
}

double LuckyEventDefinition::get_value() const
{
	const size_t level = size_t(PlayerManager::Level());
	// The level is a direct index: level 7 needs eight entries. A short list or a null entry falls
	// back to the range.
	if (level < m_values_per_player_level.size() && m_values_per_player_level[level])
		return m_values_per_player_level[level]->get_value();
	// Rounds up, so a roll of 2.3 gives 3.
	return std::ceil(hadrix::RandomHelper::random(m_value_min, m_value_max));
}

void LuckyEventDefinition::set_coefficients(double product, double video)
{
	m_coefficient_product = std::max(COEFFICIENT_MIN, product);
	m_coefficient_video = std::max(COEFFICIENT_MIN, video);
}

} // namespace game
