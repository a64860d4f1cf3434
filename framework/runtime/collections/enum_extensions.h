// Enum helpers: the next enumerator, and a human-readable name.
#pragma once

#include "engine/values/enum.h"

namespace hadrix {

class EnumExtensions {
public:
	// Returns the enumerator after `value`. Negative enumerators are ordered last.
	template<engine::NamedEnum E> static E get_next(E value, bool allow_cycling = true)
	{
		return E(get_next(enum_table(value), int32_t(value), allow_cycling));
	}
	template<engine::NamedEnum E> static std::string to_formatted_string(E value) // "Hello World"
	{
		return to_formatted_string(enum_table(value), int32_t(value));
	}

private:
	static int32_t get_next(const engine::EnumTable& table, int32_t value, bool allow_cycling);
	static std::string to_formatted_string(const engine::EnumTable& table, int32_t value);
};

} // namespace hadrix
