// The entries of the tables that name the template of each visual effect.
#pragma once

#include "game/enums/lineage_type.h"
#include "game/enums/visual_effect_type.h"
#include "game/resources/resource_definition.h"

namespace game {

class VisualEffectsResourceID : public ResourceDefinition {
	RECORD(VisualEffectsResourceID, ResourceDefinition)
	FIELDS(m_visual_effect_type)

	game::VisualEffectType VisualEffectType() const { return m_visual_effect_type; }
	std::string DisplayName() const override { return std::string(engine::name_of(m_visual_effect_type)); }

private:
	game::VisualEffectType m_visual_effect_type = game::VisualEffectType::Invalid;
};

class VisualEffectMaturationResourceID : public ResourceDefinition {
	RECORD(VisualEffectMaturationResourceID, ResourceDefinition)
	FIELDS(m_lineage_type, m_visual_effect_type, m_maturation_threshold)

	game::LineageType LineageType() const { return m_lineage_type; }
	game::VisualEffectType VisualEffectType() const { return m_visual_effect_type; }
	double MaturationThreshold() const { return m_maturation_threshold; }
	std::string DisplayName() const override { return std::string(engine::name_of(m_visual_effect_type)); }

private:
	game::LineageType m_lineage_type = game::LineageType::Invalid;
	game::VisualEffectType m_visual_effect_type = game::VisualEffectType::Invalid;
	double m_maturation_threshold = 0; // the maturation time in seconds from which the entry applies
};

} // namespace game
