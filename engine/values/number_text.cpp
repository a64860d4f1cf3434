#include "engine/values/number_text.h"

#include "engine/values/utf8.h"

#include <charconv>
#include <cmath>
#include <cstring>

namespace engine {

static bool is_digit(char c) { return c >= '0' && c <= '9'; }

template<class T> static Decimal decimal(T value, int significant_digits)
{
	char buffer[32];
	const char* end =
	    std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific, significant_digits - 1)
	        .ptr;
	Decimal decimal;
	decimal.is_negative = buffer[0] == '-';
	const char* at = buffer + decimal.is_negative;
	for (; *at != 'e'; ++at)
		if (*at != '.') decimal.digits += *at;
	decimal.digits.erase(decimal.digits.find_last_not_of('0') + 1);
	at += at[1] == '+' ? 2 : 1;
	std::from_chars(at, end, decimal.point);
	++decimal.point;
	return decimal;
}

Decimal to_decimal(double value, int significant_digits) { return decimal(value, significant_digits); }

template<class T> static std::string general_text(T value, int significant_digits)
{
	if (std::isnan(value)) return "NaN";
	if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
	auto [digits, point, is_negative] = decimal(value, significant_digits);
	const int count = int(digits.size());
	if (count == 0) return "0";
	if (point < -3 || point > significant_digits) {
		if (count > 1) digits.insert(1, 1, '.');
		const int exponent = std::abs(point - 1);
		digits += point < 0 ? "E-" : "E+";
		if (exponent < 10) digits += '0';
		digits += std::to_string(exponent);
	} else if (point <= 0) {
		digits.insert(0, "0.").insert(2, size_t(-point), '0');
	} else if (count <= point) {
		digits.append(size_t(point - count), '0');
	} else {
		digits.insert(size_t(point), 1, '.');
	}
	return is_negative ? "-" + digits : digits;
}

std::string number_text(float value) { return general_text(value, 7); }
std::string number_text(int64_t value) { return std::to_string(value); }
std::string number_text(uint64_t value) { return std::to_string(value); }

std::string number_text(double value)
{
	if (std::abs(value) < 1e15 && value == double(int64_t(value))) return number_text(int64_t(value));
	return general_text(value, 15);
}

// Removes a leading sign and returns whether it is a minus. Only one is removed, so that "--1" is malformed.
static bool cut_sign(std::string_view& text)
{
	if (text.empty() || (text[0] != '-' && text[0] != '+')) return false;
	const bool negative = text[0] == '-';
	text.remove_prefix(1);
	return negative;
}

template<class T> static std::optional<T> parse_fraction(std::string_view text)
{
	text = trimmed(text);
	const bool negative = cut_sign(text);
	if (text.empty() || (!is_digit(text[0]) && text[0] != '.')) return {};

	std::string plain;
	if (text.find(',') != text.npos) {
		const size_t whole = std::min(text.size(), text.find_first_of(".eE"));
		for (size_t i = 0; i < text.size(); ++i) {
			if (text[i] != ',')
				plain += text[i];
			else if (i + 1 >= whole || !is_digit(text[i - 1]) || !is_digit(text[i + 1]))
				return {};
		}
		text = plain;
	}
	T value = 0;
	const auto [end, error] = std::from_chars(text.begin(), text.end(), value);
	if (end != text.end() || error == std::errc::invalid_argument) return {};
	if (error == std::errc::result_out_of_range) {
		const size_t mark = text.find_first_of("eE");
		if (mark == text.npos || text[mark + 1] != '-') return {};
		value = 0; // underflow
	}
	return negative ? -value : value;
}

std::optional<double> parse_double(std::string_view text) { return parse_fraction<double>(text); }
std::optional<float> parse_float(std::string_view text) { return parse_fraction<float>(text); }

template<class T> static std::optional<T> parse_whole(std::string_view text)
{
	text = trimmed(text);
	if (text.starts_with('+')) {
		text.remove_prefix(1);
		if (text.starts_with('-')) return {};
	}
	T value = 0;
	const auto [end, error] = std::from_chars(text.begin(), text.end(), value);
	if (end != text.end() || error != std::errc{}) return {};
	return value;
}

std::optional<int32_t> parse_int(std::string_view text) { return parse_whole<int32_t>(text); }
std::optional<int64_t> parse_int64(std::string_view text) { return parse_whole<int64_t>(text); }

} // namespace engine
