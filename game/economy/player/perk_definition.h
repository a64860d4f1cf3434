// A temporary change of one game rule, authored on a festival.
#pragma once

#include "game/base/definition_base.h"
#include "game/economy/player/perk_meta_data.h"

#include <algorithm>
#include <span>

namespace game {

// The qualifier lists restrict where the perk applies. An empty list restricts nothing, and the member Global
// stands for every value.
class PerkDefinition : public DefinitionBase {
	RECORD(PerkDefinition, DefinitionBase)
	FIELDS(m_perk_type, m_lineage_type, m_value, m_is_additive, m_loc_key_display_name, m_loc_key_description,
	       m_sprite_name_area, m_sprite_name_type, m_animal_categories, m_animal_evolution_lines,
	       m_animal_types, m_currency_types, m_egg_types, m_festival_types, m_habitat_categories,
	       m_habitat_types, m_incent_types, m_lucky_event_types, m_product_types, m_rarities,
	       m_reward_sources, m_tier_types)

	game::PerkType PerkType() const { return m_perk_type; }
	game::LineageType LineageType() const { return m_lineage_type; } // Takes no part in matching.
	double Value() const { return m_value; }
	void set_value(double value);                     // Ignores a negative value.
	bool IsAdditive() const { return m_is_additive; } // Otherwise the value multiplies.
	bool IsDuration() const;
	bool IsReduction() const { return m_perk_type == game::PerkType::PriceProduct; }

	// ---- Texts and icons
	std::string DisplayName() const override { return texts().display_name; }
	const std::string& Description() const { return texts().description; }
	const char* Prefix() const { return m_is_additive || IsDuration() ? "+" : "x"; }
	void localize_strings() const;
	// Returns true if the lower-case name, or else the lower-case description, contains all terms.
	bool is_search_match(std::span<const std::string> terms) const;
	const std::string& LocKeyDisplayName() const { return m_loc_key_display_name; }
	const std::string& LocKeyDescription() const { return m_loc_key_description; }
	const std::string& SpriteNameArea() const { return m_sprite_name_area; }
	const std::string& SpriteNameType() const { return m_sprite_name_type; }

	// ---- Qualifiers
	const std::vector<AnimalCategory>& AnimalCategories() const { return m_animal_categories; }
	const std::vector<AnimalEvolutionLine>& AnimalEvolutionLines() const { return m_animal_evolution_lines; }
	const std::vector<AnimalType>& AnimalTypes() const { return m_animal_types; }
	const std::vector<CurrencyType>& CurrencyTypes() const { return m_currency_types; }
	const std::vector<EggType>& EggTypes() const { return m_egg_types; }
	const std::vector<FestivalType>& FestivalTypes() const { return m_festival_types; }
	const std::vector<HabitatCategory>& HabitatCategories() const { return m_habitat_categories; }
	const std::vector<HabitatType>& HabitatTypes() const { return m_habitat_types; }
	const std::vector<IncentType>& IncentTypes() const { return m_incent_types; }
	const std::vector<LuckyEventType>& LuckyEventTypes() const { return m_lucky_event_types; }
	const std::vector<ProductType>& ProductTypes() const { return m_product_types; }
	const std::vector<Rarity>& Rarities() const { return m_rarities; }
	const std::vector<RewardSource>& RewardSources() const { return m_reward_sources; }
	const std::vector<TierType>& TierTypes() const { return m_tier_types; }

	bool is_relevant(const PerkMetaData& query) const;
	// These return true if the list holds the value or the wildcard, so false for an empty list.
	bool is_relevant(AnimalCategory value) const { return lists(m_animal_categories, value); }
	bool is_relevant(AnimalEvolutionLine value) const { return lists(m_animal_evolution_lines, value); }
	bool is_relevant(AnimalType value) const { return lists(m_animal_types, value); }
	bool is_relevant(CurrencyType value) const { return lists(m_currency_types, value); }
	bool is_relevant(EggType value) const { return lists(m_egg_types, value); }
	bool is_relevant(FestivalType value) const { return lists(m_festival_types, value); }
	bool is_relevant(HabitatCategory value) const { return lists(m_habitat_categories, value); }
	bool is_relevant(HabitatType value) const { return lists(m_habitat_types, value); }
	bool is_relevant(IncentType value) const { return lists(m_incent_types, value); }
	bool is_relevant(LuckyEventType value) const { return lists(m_lucky_event_types, value); }
	bool is_relevant(ProductType value) const { return lists(m_product_types, value); }
	bool is_relevant(Rarity value) const { return lists(m_rarities, value); }
	bool is_relevant(RewardSource value) const { return lists(m_reward_sources, value); }
	bool is_relevant(TierType value) const { return lists(m_tier_types, value); }

private:
	struct Texts {
		std::string display_name;
		std::string display_name_lower;
		std::string language;
		std::string description;
		std::string description_lower;
	};
	const Texts& texts() const;
	template<class E> static bool lists(const std::vector<E>& list, E value)
	{
		return std::ranges::any_of(list, [=](E entry) { return entry == value || entry == E::Global; });
	}

	game::PerkType m_perk_type = game::PerkType::Invalid;
	game::LineageType m_lineage_type = game::LineageType::Invalid;
	double m_value = 0;
	bool m_is_additive = false;
	std::string m_loc_key_display_name;
	std::string m_loc_key_description;
	std::string m_sprite_name_area;
	std::string m_sprite_name_type;
	std::vector<AnimalCategory> m_animal_categories;
	std::vector<AnimalEvolutionLine> m_animal_evolution_lines;
	std::vector<AnimalType> m_animal_types;
	std::vector<CurrencyType> m_currency_types;
	std::vector<EggType> m_egg_types;
	std::vector<FestivalType> m_festival_types;
	std::vector<HabitatCategory> m_habitat_categories;
	std::vector<HabitatType> m_habitat_types;
	std::vector<IncentType> m_incent_types;
	std::vector<LuckyEventType> m_lucky_event_types;
	std::vector<ProductType> m_product_types;
	std::vector<Rarity> m_rarities;
	std::vector<RewardSource> m_reward_sources;
	std::vector<TierType> m_tier_types;

	mutable Texts m_texts; // Built on first use.
};

} // namespace game
