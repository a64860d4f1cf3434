// Values at the end of ids: append("Candy", 5, false, true) gives "Candy|005". What the source ends with
// already is not added again.
#pragma once

#include "game/text/list_texts.h"

#include <concepts>

namespace game::StringHelper {

template<std::same_as<bool> B>
std::string append(std::string source, B value, bool ignore_invalid, bool add_pipe)
{
	return append(std::move(source), std::string_view(value ? "True" : "False"), ignore_invalid, add_pipe);
}
std::string append(std::string source, int32_t value, bool ignore_invalid, bool add_pipe); // "005"
std::string append(std::string source, int32_t value_a, int32_t value_b, bool ignore_invalid,
                   bool add_pipe); // "005-010", or one of them when they are equal
// Rounded down; what no whole number holds as "1.500000e012".
std::string append(std::string source, double value, bool ignore_invalid, bool add_pipe);
std::string append(std::string source, double value_a, double value_b, bool ignore_invalid, bool add_pipe);
// A count-down; nothing for 0 or less when such values are ignored.
std::string append_time(std::string source, double value, bool ignore_invalid, bool add_pipe);

} // namespace game::StringHelper
