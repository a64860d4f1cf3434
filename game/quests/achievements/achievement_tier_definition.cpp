/*
 * Reads a tier's progress from the player's statistics and builds its description on first use,
 * with the goal written into the text where it has a place for it.
 */
#include "game/quests/achievements/achievement_tier_definition.h"

#include "engine/content/texts.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/text/number_texts.h"

namespace game {

using engine::Texts;

double AchievementTierDefinition::Progress() const
{
	return m_lineage_type == LineageType::Invalid
	           ? Statistics::get_statistic(m_statistic_type)
	           : Statistics::get_statistic(m_lineage_type, m_statistic_type);
}

const std::string& AchievementTierDefinition::Description()
{
	// The text is kept until localize_strings() runs again, as it must after a change of language.
	// Without a key it stays empty.
	if (m_description.empty()) localize_strings();
	return m_description;
}

static std::string get_goal_text(StatisticType type, LineageType lineage, double goal)
{
	switch (type) {
	// Goals in soft currency are written with the currency of the tier's lineage; other goals are
	// plain numbers.
	case StatisticType::AcquiredCurrencySoft:
	case StatisticType::SpentCurrencySoft:
	case StatisticType::CurrentCurrencySoft:
	case StatisticType::MaxCurrencySoft:
		return StringHelper::build_string(LineageManager::get_currency_soft(lineage), goal, 0);
	default: return StringHelper::to_string(goal);
	}
}

void AchievementTierDefinition::localize_strings()
{
	if (m_localization_key.empty()) return;
	m_description = Texts::get(m_localization_key);
	// Only a text with a place for the goal is formatted.
	if (m_description.find("{0}") != std::string::npos)
		m_description = Texts::format(m_localization_key,
		                              {get_goal_text(m_statistic_type, m_lineage_type, m_goal_value)});
}

} // namespace game
