/*
 * Writes 32-bit numbers as eight hexadecimal digits and reads them back by bit pattern, so
 * negative numbers keep their value.
 */
#include "game/text/hex_texts.h"

#include "engine/values/utf8.h"

#include <charconv>
#include <cstdio>

namespace game::StringHelper {

std::string to_hex(int32_t value)
{
	char text[9];
	std::snprintf(text, sizeof text, "%08X", unsigned(value));
	return text;
}

bool is_hex(std::string_view value)
{
	return !value.empty() && value.find_first_not_of("0123456789abcdefABCDEF") == value.npos;
}

int32_t validate_hex(std::string_view value)
{
	value = engine::trimmed(value);
	uint32_t number;
	// Unsigned, so that "80000000" and above fit. A sign, a "0x" or leftover characters give -1.
	const auto [end, error] = std::from_chars(value.begin(), value.end(), number, 16);
	return error == std::errc() && end == value.end() ? int32_t(number) : -1;
}

} // namespace game::StringHelper
