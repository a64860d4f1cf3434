// Lists of species and categories as text, for logs and metrics.
#pragma once

#include "game/util/enum_helper.h"

#include <vector>

namespace game::AnimalEnums {

// Returns the members' names joined with "|".
template<engine::NamedEnum E> std::string to_string(const std::vector<E>& values)
{
	std::string text;
	for (const E value : values) text += (text.empty() ? "" : "|") + EnumHelper::get_string(value);
	return text;
}

} // namespace game::AnimalEnums
