// The authored data of a track of objectives.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/currency_type.h"
#include "game/quests/objectives/objective_definition.h"
#include "game/util/ptr.h"

#include <vector>

namespace game {

// The unique ids of the track and of its objectives form save keys and must never change.
class MetaObjectiveDefinition : public DefinitionBase {
	RECORD(MetaObjectiveDefinition, DefinitionBase)
	FIELDS(m_currency_type, m_prerequisite, m_delay, m_loc_key_display_name, m_rewards, m_objectives)

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	double Prerequisite() const { return m_prerequisite; } // The balance that unlocks the track.
	double Delay() const { return m_delay; } // Seconds from the festival's start until the track unlocks.
	const std::vector<Ptr<ObjectiveDefinition>>& Objectives() const { return m_objectives; }
	const Ptr<RewardPool>& Rewards() const { return m_rewards; } // The final reward; may be null.
	game::RewardSource RewardSource() const;
	std::string DisplayName() const override;
	int32_t SortOrder() const override;

private:
	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
	double m_prerequisite = 0;
	double m_delay = 0;
	std::string m_loc_key_display_name;
	Ptr<RewardPool> m_rewards;
	std::vector<Ptr<ObjectiveDefinition>> m_objectives;
};

} // namespace game
