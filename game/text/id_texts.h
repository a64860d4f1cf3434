// Appends values to ids: append("Candy", 5, false, true) returns "Candy|005". A value that the source already
// ends with is not appended again.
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
// The value is rounded down; one too large for an integer is written as "1.500000e012".
std::string append(std::string source, double value, bool ignore_invalid, bool add_pipe);
std::string append(std::string source, double value_a, double value_b, bool ignore_invalid, bool add_pipe);
// Appends a countdown text. With `ignore_invalid`, a value of 0 or less appends nothing.
std::string append_time(std::string source, double value, bool ignore_invalid, bool add_pipe);

} // namespace game::StringHelper
