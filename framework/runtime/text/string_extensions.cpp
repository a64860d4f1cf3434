/*
 * Searches, cuts and decorates UTF-8 text, returning new strings and leaving the input alone.
 * Positions given in characters go through cut_text() and count_characters(), so characters of
 * several bytes stay whole. Searches run on bytes, and get_nth_index() turns its byte offset back
 * into a character index. change_case() relies on replace() for the actual edit.
 */
#include "framework/runtime/text/string_extensions.h"

#include "engine/core/log.h"
#include "engine/system/languages.h"
#include "engine/values/format.h"
#include "engine/values/utf8.h"

#include <algorithm>

namespace hadrix {

using engine::count_characters;
using engine::cut_text;

bool StringExtensions::contains(std::string_view source, std::string_view string_to_compare,
                                StringComparison comparison)
{
	// Both sides get the same folding, or text that differs only in case would not match.
	const auto has = [&](auto&& fold) {
		return fold(source).find(fold(string_to_compare)) != std::string::npos;
	};
	switch (comparison) {
	case StringComparison::CurrentCultureIgnoreCase: return has(engine::to_player_lower);
	case StringComparison::InvariantCultureIgnoreCase:
	case StringComparison::OrdinalIgnoreCase: return has(engine::to_lower);
	// The modes that respect case compare bytes, so culture makes no difference to them.
	default: return source.find(string_to_compare) != source.npos;
	}
}

// The replacement may differ in length from the part it replaces: "abcd" with index 1, length 2
// and "X" gives "aXd". Index and length must not be negative, as both end up in a size_t.
std::string StringExtensions::replace(std::string_view source, int32_t index, int32_t length,
                                      std::string_view replacement)
{
	return cut_text(source, 0, size_t(index)) + std::string(replacement) +
	       cut_text(source, size_t(index + length));
}

std::string StringExtensions::truncate(std::string_view value, int32_t max_length)
{
	return cut_text(value, 0, size_t(max_length));
}

// next_character() advances `value`, which ends the loop. Empty text counts as white space.
bool StringExtensions::is_null_or_white_space(std::string_view value)
{
	while (!value.empty())
		if (!engine::is_white_space(engine::next_character(value))) return false;
	return true;
}

bool StringExtensions::is_email_address_format_valid(std::string_view value)
{
	const auto has = [&](char c) { return value.find(c) != value.npos; };
	// Lowercasing the value rejects the example address in any capitalization.
	return !has(' ') && has('.') && has('@') && engine::to_lower(value) != GENERIC_EMAIL_FORMAT;
}

std::vector<std::string> StringExtensions::split_lines(std::string_view value, bool remove_empty_lines)
{
	std::vector<std::string> lines;
	while (!value.empty()) {
		// Without a further line break, find_first_of() returns npos, and min() makes the rest of
		// the text the last line.
		const size_t end = std::min(value.find_first_of("\r\n"), value.size());
		const std::string_view line = value.substr(0, end);
		if (!remove_empty_lines || !is_null_or_white_space(line)) lines.emplace_back(line);
		value.remove_prefix(end);
		// "\r\n" is one break, so "a\r\n\nb" gives "a", "" and "b". A break at the very end adds
		// no empty line: "a\n" gives only "a".
		if (!value.empty()) value.remove_prefix(value.starts_with("\r\n") ? 2 : 1);
	}
	return lines;
}

std::string StringExtensions::change_case(const std::string& value, int32_t index, bool to_upper)
{
	const std::string message =
	    "StringExtensions: change_case: invalid index passed: " + std::to_string(index);
	if (index < 0) engine::log_error(message);
	// An empty value with an index of 0 or more is returned without a log entry.
	if (index < 0 || value.empty()) return value;
	if (size_t(index) >= count_characters(value)) {
		engine::log_error(message + " for string: " + value);
		return value;
	}
	const std::string character = cut_text(value, size_t(index), 1);
	return replace(value, index, 1, to_upper ? engine::to_upper(character) : engine::to_lower(character));
}

static std::string color_text(const engine::Color& color)
{
	// The shift drops the lowest eight bits, so 0x11223344 becomes "112233".
	return engine::format_number(color.to_rgba() >> 8, "X6");
}

std::string StringExtensions::add_color_toolkit_markup(std::string_view value, const engine::Color& color)
{
	return engine::format(COLOR_MARKUP_TOOLKIT_FORMAT, color_text(color), value);
}

std::string StringExtensions::add_color_html_markup(std::string_view value, const engine::Color& color)
{
	return engine::format(COLOR_MARKUP_HTML_FORMAT, color_text(color), value);
}

std::string StringExtensions::add_bold_html_markup(std::string_view value)
{
	return engine::format(BOLD_MARKUP_HTML_FORMAT, value);
}

std::string StringExtensions::escape_percent_signs_for_ios(std::string_view value)
{
	std::string escaped;
	for (const char c : value) escaped.append(c == '%' ? 2 : 1, c);
	return escaped;
}

int32_t StringExtensions::get_nth_index(std::string_view base_string, char32_t base_target,
                                        int32_t instance_count, bool ignore_case)
{
	if (instance_count <= 0) return -1;
	std::string target;
	engine::append_utf8(target, base_target);
	const std::string folded = ignore_case ? engine::to_lower(base_string) : std::string(base_string);
	if (ignore_case) target = engine::to_lower(target);

	// Each further search starts behind the last match. For the second 'a' in "banana", it finds
	// byte 1, then searches from 2 and returns 3.
	size_t place = folded.find(target);
	while (place != folded.npos && --instance_count > 0) place = folded.find(target, place + target.size());
	// Counts the characters before the match: 'a' in "éa" is at byte 2 but has index 1.
	return place == folded.npos ? -1 : int32_t(count_characters(std::string_view(folded).substr(0, place)));
}

} // namespace hadrix
