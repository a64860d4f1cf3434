#include "engine/values/format.h"

#include "engine/values/number_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

// How many digits a number is written with. "#,0.0#" means at least one digit before the decimal point, one
// or two after it, and commas between groups of three.
struct NumberLayout {
	size_t least_whole = 1, least_fraction = 0, most_fraction = 0;
	bool has_groups = false;
};

// Rounds to this many decimal places, halves away from zero.
static void round_to(Decimal& number, size_t places)
{
	const int kept = number.point + int(places);
	if (kept >= int(number.digits.size())) return;
	const bool up = kept >= 0 && number.digits[size_t(kept)] >= '5';
	number.digits.resize(size_t(std::max(kept, 0)));
	if (!up) {
		number.digits.erase(number.digits.find_last_not_of('0') + 1);
		return;
	}
	while (!number.digits.empty() && number.digits.back() == '9') number.digits.pop_back();
	if (!number.digits.empty()) {
		++number.digits.back();
		return;
	}
	number.digits = "1";
	++number.point;
}

static std::string lay_out(double value, const NumberLayout& layout)
{
	if (!std::isfinite(value)) return number_text(value);
	Decimal number = to_decimal(value);
	round_to(number, layout.most_fraction);
	if (number.digits.find_first_not_of('0') == std::string::npos) number = {};

	const auto digit = [&](int place) {
		return place >= 0 && place < int(number.digits.size()) ? number.digits[size_t(place)] : '0';
	};
	std::string text = number.is_negative ? "-" : "";
	const int whole = std::max(number.point, int(layout.least_whole));
	for (int left = whole; left > 0; --left) {
		text += digit(number.point - left);
		if (layout.has_groups && left > 1 && left % 3 == 1) text += ',';
	}
	const size_t written = size_t(std::max(0, int(number.digits.size()) - number.point));
	const size_t fraction = std::max(written, layout.least_fraction);
	if (fraction) text += '.';
	for (size_t i = 0; i < fraction; ++i) text += digit(number.point + int(i));
	return text;
}

static std::string whole_text(double value, size_t places, bool is_hexadecimal)
{
	const auto whole = int64_t(std::clamp(value, -9.2e18, 9.2e18));
	uint64_t shown = whole < 0 ? -uint64_t(whole) : uint64_t(whole);
	if (is_hexadecimal && whole < 0) shown = whole >= INT32_MIN ? uint32_t(whole) : uint64_t(whole);
	char buffer[20];
	std::string text(buffer, std::to_chars(buffer, std::end(buffer), shown, is_hexadecimal ? 16 : 10).ptr);
	for (char& c : text)
		if (c >= 'a') c -= 'a' - 'A';
	if (text.size() < places) text.insert(0, places - text.size(), '0');
	return whole < 0 && !is_hexadecimal ? "-" + text : text;
}

// Formats by a pattern such as "N2": a letter and the number of places. Returns nullopt for any other
// pattern.
static std::optional<std::string> by_letter(double value, std::string_view pattern)
{
	size_t places = 0;
	const auto [end, error] = std::from_chars(pattern.begin() + 1, pattern.end(), places);
	const bool has_places = pattern.size() > 1;
	if (has_places && (error != std::errc{} || end != pattern.end() || places > 99)) return {};
	const size_t fraction = has_places ? places : 2;
	switch (pattern[0]) {
	case 'N': return lay_out(value, {1, fraction, fraction, true});
	case 'F': return lay_out(value, {1, fraction, fraction, false});
	case 'P': return lay_out(value * 100, {1, fraction, fraction, true}) + "%";
	case 'D':
	case 'X':
		if (!std::isfinite(value)) return {};
		return whole_text(value, places, pattern[0] == 'X');
	default: return {};
	}
}

// Formats by a pattern such as "#,0.0#". Returns nullopt for any other pattern.
static std::optional<std::string> by_picture(double value, std::string_view pattern)
{
	if (pattern.find_first_not_of("0#,.") != pattern.npos) return {};
	const size_t point = std::min(pattern.find('.'), pattern.size());
	const std::string_view whole = pattern.substr(0, point);
	const std::string_view fraction = pattern.substr(std::min(point + 1, pattern.size()));
	if (fraction.find_first_of(",.") != fraction.npos) return {};
	NumberLayout layout;
	const size_t first_zero = std::min(whole.find('0'), whole.size());
	layout.least_whole =
	    size_t(std::ranges::count_if(whole.substr(first_zero), [](char c) { return c != ','; }));
	layout.least_fraction = fraction.find_last_of('0') + 1;
	layout.most_fraction = fraction.size();
	layout.has_groups = whole.find(',') != whole.npos;
	return lay_out(value, layout);
}

static std::optional<std::string> try_format(double value, std::string_view pattern)
{
	if (pattern.empty()) return {};
	return pattern[0] >= 'A' ? by_letter(value, pattern) : by_picture(value, pattern);
}

std::string format_number(double value, std::string_view pattern)
{
	return try_format(value, pattern).value_or(number_text(value));
}

// Formats the value that a placeholder such as {0} or {0:N2} names. `place` is the text between the braces.
static std::optional<std::string> fill(std::string_view place, const ValueList& values)
{
	size_t index = 0;
	const auto [end, error] = std::from_chars(place.begin(), place.end(), index);
	if (error != std::errc{} || index >= values.size()) return {};
	const Value& value = values[index];
	if (end == place.end()) return value.text();
	if (*end != ':') return {};
	const std::string_view pattern(end + 1, place.end());
	if (value.is_number()) return try_format(value.as_double(), pattern);
	if (const Date* date = value.get_if<Date>()) return date->text(pattern);
	return value.text();
}

std::string format(std::string_view pattern, const ValueList& values)
{
	std::string text;
	while (!pattern.empty()) {
		const size_t plain = std::min(pattern.find_first_of("{}"), pattern.size());
		text += pattern.substr(0, plain);
		pattern.remove_prefix(plain);
		if (pattern.empty()) break;

		size_t used = 1;
		std::optional<std::string> filled;
		const size_t close = pattern.find('}');
		if (pattern.size() > 1 && pattern[1] == pattern[0]) {
			filled = std::string(1, pattern[0]);
			used = 2;
		} else if (pattern[0] == '{' && close != pattern.npos) {
			filled = fill(pattern.substr(1, close - 1), values);
			if (filled) used = close + 1;
		}
		text += filled ? *filled : std::string(pattern.substr(0, used));
		pattern.remove_prefix(used);
	}
	return text;
}

} // namespace engine
