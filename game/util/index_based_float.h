// A table of floats by index, built from authored values and multipliers that extend them.
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/component.h"

#include <map>

namespace game {

class DefinitionManual : public engine::Record {
	RECORD(DefinitionManual, engine::Record)
	FIELDS(m_index, m_value)
	int32_t m_index = 0;
	float m_value = 0;
};

// Each number from start to end is the one before it times the multiplier.
class DefinitionMultiplier : public engine::Record {
	RECORD(DefinitionMultiplier, engine::Record)
	FIELDS(m_start, m_end, m_multiplier)
	int32_t m_start = 0;
	int32_t m_end = 0;
	float m_multiplier = 0;
};

class IndexBasedFloat : public engine::Component {
	COMPONENT(IndexBasedFloat, engine::Component)
	FIELDS(m_manual_definitions, m_multiplier_definitions)

	float get_value(int32_t index) const; // 0 if the index is not in the table

protected:
	void on_wake() override;

private:
	std::vector<DefinitionManual> m_manual_definitions;
	std::vector<DefinitionMultiplier> m_multiplier_definitions;
	std::map<int32_t, float> m_table;
};

} // namespace game
