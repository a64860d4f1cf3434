// The authored data of one festival.
#pragma once

#include "game/economy/player/perk_definition.h"
#include "game/enums/loc_key_type.h"
#include "game/events/festival/decoration_definition.h"
#include "game/quests/objectives/meta_objective_definition.h"

#include <map>
#include <optional>

namespace game {

class FestivalDefinition : public DefinitionBase {
	RECORD(FestivalDefinition, DefinitionBase)
	FIELDS(m_festival_type, m_asset_bundle_type, m_animal_type, m_currency_festival_starting_amount,
	       m_currency_festival_per_candy, m_currency_festival_per_currency_premium,
	       m_currency_festival_per_lucky_event, m_duration, m_loc_key_currency_festival, m_loc_key_mechanic,
	       m_loc_key_title, m_currency_festival_per_animal, m_currency_festival_per_animal_evolve,
	       m_currency_festival_per_animal_gacha, m_currency_festival_per_egg_hatch,
	       m_currency_festival_per_fortune_wheel, m_currency_festival_per_merge_combo,
	       m_currency_festival_per_reward_bundle, m_decorations, m_meta_objectives, m_perk)

	static constexpr double NO_AMOUNT = -1; // the result for a key that a rule has no entry for

	// The beginning of the unique ids of a festival's tracks and steps, and so of their save keys.
	static std::string get_save_key_prefix(game::FestivalType type);

	game::FestivalType FestivalType() const { return m_festival_type; }
	game::AssetBundleType AssetBundleType() const { return m_asset_bundle_type; }
	game::AnimalType AnimalType() const { return m_animal_type; } // the featured animal
	double CurrencyFestivalStartingAmount() const { return m_currency_festival_starting_amount; }
	const std::string& CurrencyFestivalPerCandy() const { return m_currency_festival_per_candy; }
	double Duration() const { return m_duration; } // seconds of the active period
	const std::vector<Ptr<MetaObjectiveDefinition>>& MetaObjectives() const { return m_meta_objectives; }
	const Ptr<PerkDefinition>& Perk() const { return m_perk; } // may be null
	std::string DisplayName() const override;
	std::string get_loc_key(LocKeyType type) const;                      // empty for a role without a text
	Ptr<DecorationDefinition> get_definition(DecorationType type) const; // null if there is none

	// ---- Festival currency for one action. Only a positive result is an amount.
	double get_currency_festival_per_animal(Rarity rarity) const;
	double get_currency_festival_per_animal_evolve(Rarity rarity) const;
	double get_currency_festival_per_animal_gacha(TierType tier_type) const;
	double get_currency_festival_per_candy(int32_t level_delta) const;
	double get_currency_festival_per_currency_premium(double amount) const;
	double get_currency_festival_per_egg_hatch(EggType egg_type) const;
	double get_currency_festival_per_fortune_wheel(bool is_jackpot) const;
	double get_currency_festival_per_lucky_event() const { return m_currency_festival_per_lucky_event; }
	double get_currency_festival_per_merge_combo(int32_t length) const;
	double get_currency_festival_per_reward_bundle(TierType tier_type) const;

private:
	game::FestivalType m_festival_type = game::FestivalType::Invalid;
	game::AssetBundleType m_asset_bundle_type = game::AssetBundleType::Invalid;
	game::AnimalType m_animal_type = game::AnimalType::Invalid;
	double m_currency_festival_starting_amount = 0;
	std::string m_currency_festival_per_candy; // "level difference,amount|..."
	double m_currency_festival_per_currency_premium = 0;
	double m_currency_festival_per_lucky_event = 0;
	double m_duration = 0;
	std::string m_loc_key_currency_festival;
	std::string m_loc_key_mechanic;
	std::string m_loc_key_title;
	std::vector<double> m_currency_festival_per_animal;        // Common to Mythic
	std::vector<double> m_currency_festival_per_animal_evolve; // Common to Mythic
	std::vector<double> m_currency_festival_per_animal_gacha;  // Wood to Platinum
	std::vector<double> m_currency_festival_per_egg_hatch;     // the five basic eggs, then the hybrid egg
	std::vector<double> m_currency_festival_per_fortune_wheel; // a normal spin first, the jackpot last
	std::vector<double> m_currency_festival_per_merge_combo;   // indexed by the combo's length
	std::vector<double> m_currency_festival_per_reward_bundle; // Wood to Platinum
	std::vector<Ptr<DecorationDefinition>> m_decorations;
	std::vector<Ptr<MetaObjectiveDefinition>> m_meta_objectives;
	Ptr<PerkDefinition> m_perk;

	// Parsed on first use.
	mutable std::optional<std::map<int32_t, double>> m_currency_festival_per_candy_level_delta;
};

} // namespace game
