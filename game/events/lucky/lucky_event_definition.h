// The authored description of one kind of lucky event.
#pragma once

#include "game/economy/player/value_per_player_level.h"
#include "game/enums/lucky_event_type.h"
#include "game/enums/tier_type.h"
#include "game/rules/event_rules.h"
#include "game/util/ptr.h"
#include "game/util/weighted_object.h"

#include <vector>

namespace game {

// A type has at most one ordinary and one deluxe definition. A deluxe event must be paid for, with a product
// or a video, before it can be collected.
class LuckyEventDefinition : public DefinitionBase, public IWeightedObject {
	RECORD(LuckyEventDefinition, DefinitionBase)
	FIELDS(m_lucky_event_type, m_tier_type, m_duration, m_interaction_coefficient, m_interaction_cooldown_min,
	       m_interaction_cooldown_max, m_requirement_empty_sockets, m_requirement_affordable_candy,
	       m_value_aux, m_value_min, m_value_max, m_weight, m_is_deluxe, m_values_per_player_level)

	std::string DisplayName() const override;
	std::string get_sort_string(SortType type) const override;
	int32_t Weight() const override { return m_cached_weight; }
	void cache_weight() override;

	game::LuckyEventType LuckyEventType() const { return m_lucky_event_type; }
	game::TierType TierType() const { return m_tier_type; }
	double Duration() const { return m_duration; }
	double InteractionCoefficient() const { return m_interaction_coefficient; }
	double InteractionCooldownMin() const { return m_interaction_cooldown_min; }
	double InteractionCooldownMax() const { return m_interaction_cooldown_max; }
	int32_t RequirementEmptySockets() const { return m_requirement_empty_sockets; }
	int32_t RequirementAffordableCandy() const { return m_requirement_affordable_candy; }
	float ValueAux() const { return m_value_aux; }
	float ValueMin() const { return m_value_min; }
	float ValueMax() const { return m_value_max; }
	bool IsDeluxe() const { return m_is_deluxe; }
	bool IsInstant() const { return EnumHelper::is_instant(m_lucky_event_type); }
	bool IsCandy() const { return EnumHelper::is_candy(m_lucky_event_type); }
	bool IsCurrency() const { return EnumHelper::is_currency(m_lucky_event_type); }
	bool IsEgg() const { return m_lucky_event_type == game::LuckyEventType::Egg; }
	double get_value() const; // Rolls a whole base amount for the player's level.

	// ---- Set from remote variables
	double CoefficentProduct() const { return m_coefficient_product; } // 0 until set, then at least 2
	double CoefficentVideo() const { return m_coefficient_video; }
	int32_t PlayerLevelRequirement() const { return m_player_level_requirement; }
	void set_coefficients(double product, double video);
	void set_player_level_requirement(int32_t level) { m_player_level_requirement = level; }
	void set_weight(int32_t weight) { m_weight = weight; }

private:
	game::LuckyEventType m_lucky_event_type = game::LuckyEventType::Invalid;
	game::TierType m_tier_type = game::TierType::Invalid;
	double m_duration = 0;                      // seconds, before bonuses
	double m_interaction_coefficient = 0;       // seconds of profit that a tapped balloon pays
	double m_interaction_cooldown_min = 0;      // seconds between two balloons
	double m_interaction_cooldown_max = 0;      // seconds
	int32_t m_requirement_empty_sockets = 0;    // below 1: no requirement
	int32_t m_requirement_affordable_candy = 0; // candies of the highest level; below 1: no requirement
	float m_value_aux = 0; // candy levels above (CandySingle) or below (CandyPlural) the highest that spawns
	float m_value_min = 0;
	float m_value_max = 0;
	int32_t m_weight = 0;
	bool m_is_deluxe = false;
	std::vector<Ptr<ValuePerPlayerLevel>> m_values_per_player_level; // indexed by level; replaces the range

	double m_coefficient_product = 0;
	double m_coefficient_video = 0;
	int32_t m_player_level_requirement = INT32_MAX;
	int32_t m_cached_weight = 0;
};

} // namespace game
