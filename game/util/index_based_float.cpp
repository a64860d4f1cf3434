/*
 * On waking, the authored values enter a table and multiplier ranges extend it, which lookups then
 * read.
 */
#include "game/util/index_based_float.h"

#include "engine/objects/scene_object.h"

#include <algorithm>

namespace game {

float IndexBasedFloat::get_value(int32_t index) const
{
	const auto found = m_table.find(index);
	return found != m_table.end() ? found->second : 0;
}

void IndexBasedFloat::on_wake()
{
	std::ranges::sort(m_multiplier_definitions, {}, &DefinitionMultiplier::m_start);
	for (const DefinitionManual& point : m_manual_definitions)
		m_table.try_emplace(point.m_index, point.m_value);
	// Starts are in ascending order, so a range can continue an earlier one. With 10 at index 1, a
	// range 2 to 3 times 2 adds 20 and 40.
	for (const DefinitionMultiplier& range : m_multiplier_definitions)
		for (int64_t index = range.m_start; index <= range.m_end; ++index)
			if (const auto before = m_table.find(int32_t(index - 1)); before != m_table.end())
				m_table.try_emplace(int32_t(index), range.m_multiplier * before->second);
}

} // namespace game
