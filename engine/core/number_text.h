// How machines write numbers: a decimal point, no grouping, whatever the language. Saves, remote values,
// ids, server texts and metrics use these; what a player reads goes through engine/system/languages.h.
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

// The decimal digits of a finite number without zeros at the end, none for 0; 0.25 has "25" and its point at
// 0.
struct Decimal {
	std::string digits;
	int point = 0; // how many digits stand before it; may lie beyond either end
	bool is_negative = false;
};
Decimal to_decimal(double value, int significant_digits = 15);

// Read as on an English device: white space around it, a sign, digits with commas between groups passed
// over, a point, an exponent. None when anything else stands there or it is out of range.
std::optional<double> parse_double(std::string_view text);
std::optional<float> parse_float(std::string_view text);
// Whole numbers: white space, a sign and digits only.
std::optional<int32_t> parse_int(std::string_view text);
std::optional<int64_t> parse_int64(std::string_view text);

} // namespace engine
