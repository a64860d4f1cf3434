// Pretty-prints JSON.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace hadrix {

class JSONFormatter {
public:
	static std::string format(std::string_view json, std::string_view indentation);
	// A count of zero or less, as from a negative depth, gives an empty string.
	static std::string repeat(std::string_view str, int32_t count);
};

} // namespace hadrix
