#include "game/economy/player/perk_definition.h"

#include "engine/content/texts.h"
#include "engine/system/languages.h"
#include "game/economy/player/perk_localization.h"
#include "game/text/text_search.h"

namespace game {

void PerkDefinition::set_value(double value)
{
	if (value < 0 || value == m_value) return;
	m_value = value;
	localize_strings();
}

bool PerkDefinition::IsDuration() const
{
	return m_perk_type == game::PerkType::EggIncubationDuration ||
	       m_perk_type == game::PerkType::LuckyEventDuration;
}

void PerkDefinition::localize_strings() const
{
	m_texts.language = engine::Texts::language();
	m_texts.display_name = m_loc_key_display_name.empty() ? "" : engine::Texts::get(m_loc_key_display_name);
	m_texts.display_name_lower = engine::to_lower(m_texts.display_name);
	m_texts.description = PerkLocalization::get_description(this);
	m_texts.description_lower = engine::to_lower(m_texts.description);
}

const PerkDefinition::Texts& PerkDefinition::texts() const
{
	if (m_texts.display_name.empty() || m_texts.description.empty() ||
	    m_texts.language != engine::Texts::language())
		localize_strings();
	return m_texts;
}

bool PerkDefinition::is_search_match(std::span<const std::string> terms) const
{
	return !terms.empty() && (StringHelper::contains_all(texts().display_name_lower, terms) ||
	                          StringHelper::contains_all(texts().description_lower, terms));
}

bool PerkDefinition::is_relevant(const PerkMetaData& query) const
{
	if (m_perk_type != query.PerkType && query.PerkTypes.empty()) return false;
	if (query.PerkType == game::PerkType::Invalid && std::ranges::count(query.PerkTypes, m_perk_type) == 0)
		return false;

	const auto allows = [](const auto& list, auto value) { return list.empty() || lists(list, value); };
	return allows(m_animal_categories, query.AnimalCategory) &&
	       allows(m_animal_evolution_lines, query.AnimalEvolutionLine) &&
	       allows(m_animal_types, query.AnimalType) && allows(m_currency_types, query.CurrencyType) &&
	       allows(m_egg_types, query.EggType) && allows(m_festival_types, query.FestivalType) &&
	       allows(m_habitat_categories, query.HabitatCategory) &&
	       allows(m_habitat_types, query.HabitatType) && allows(m_incent_types, query.IncentType) &&
	       allows(m_lucky_event_types, query.LuckyEventType) && allows(m_product_types, query.ProductType) &&
	       allows(m_rarities, query.Rarity) && allows(m_reward_sources, query.RewardSource) &&
	       allows(m_tier_types, query.TierType);
}

} // namespace game
