// Locale-independent number conversion: a decimal point and no grouping. Use it for saves, remote values,
// ids, server messages and metrics. Numbers shown to the player go through engine/system/languages.h.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// General form with 15 significant digits for doubles and 7 for floats: "0.25", "1E+38", "1.5E-07".
std::string number_text(double value);
std::string number_text(float value);
std::string number_text(int64_t value);
std::string number_text(uint64_t value);
inline std::string number_text(int32_t value) { return number_text(int64_t(value)); }
inline std::string number_text(uint32_t value) { return number_text(uint64_t(value)); }

// The decimal digits of a finite number, without trailing zeros (empty for 0). 0.25 has digits "25" and point
// 0.
struct Decimal {
	std::string digits;
	int point = 0; // number of digits before the decimal point; may be negative or exceed digits.size()
	bool is_negative = false;
};
Decimal to_decimal(double value, int significant_digits = 15);

// Parses English notation: surrounding white space, a sign, digits (grouping commas are ignored), a decimal
// point and an exponent. Returns nullopt for any other text or a value out of range.
std::optional<double> parse_double(std::string_view text);
std::optional<float> parse_float(std::string_view text);
// Whole numbers: white space, a sign and digits only.
std::optional<int32_t> parse_int(std::string_view text);
std::optional<int64_t> parse_int64(std::string_view text);

} // namespace engine
