// A rarity with its weight in a random draw.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/rarity.h"
#include "game/util/weighted_object.h"

namespace game {

// Pairs a rarity with a weight that a draw reads through IWeightedObject.
class WeightedRarity : public DefinitionBase, public IWeightedObject {
	RECORD(WeightedRarity, DefinitionBase)
	FIELDS(m_rarity, m_weight)

	game::Rarity Rarity() const { return m_rarity; }
	// Returns the cached copy, so it is 0 until cache_weight() has run, and a later change to
	// m_weight shows only after another call.
	int32_t Weight() const override { return m_cached_weight; }
	void cache_weight() override { m_cached_weight = m_weight; }
	std::string get_sort_string(SortType type) const override
	{
		// Sorts by the rarity's name here and leaves other sort types to the base.
		return type == SortType::EnumName ? std::string(engine::name_of(m_rarity))
		                                  : DefinitionBase::get_sort_string(type);
	}

private:
	game::Rarity m_rarity = game::Rarity::Invalid;
	int32_t m_weight = 0;
	int32_t m_cached_weight = 0;
};

} // namespace game
