// A random whole number whose bounds depend on the player's level.
#pragma once

#include "framework/runtime/numbers/random_helper.h"
#include "game/base/definition_base.h"

#include <cmath>

namespace game {

// Authored in lists that are indexed by player level.
class ValuePerPlayerLevel : public DefinitionBase {
	RECORD(ValuePerPlayerLevel, DefinitionBase)
	FIELDS(m_level, m_min, m_max)

	int32_t Level() const { return m_level; } // Only a label: lookups go by index.
	float get_value() const { return std::ceil(hadrix::RandomHelper::random(m_min, m_max)); }

private:
	int32_t m_level = 0;
	float m_min = 0;
	float m_max = 0;
};

} // namespace game
