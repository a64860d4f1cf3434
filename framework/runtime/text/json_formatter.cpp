/*
 * Re-indents JSON in one pass without parsing it, tracking just the nesting depth and whether the
 * current character is inside a string. Strings are copied unchanged.
 */
#include "framework/runtime/text/json_formatter.h"

namespace hadrix {

std::string JSONFormatter::repeat(std::string_view str, int32_t count)
{
	std::string repeated;
	for (; count > 0; --count) repeated += str;
	return repeated;
}

std::string JSONFormatter::format(std::string_view json, std::string_view indentation)
{
	std::string text;
	int32_t depth = 0;
	bool is_in_text = false, is_escaped = false;
	const auto new_line = [&] { text += "\n" + repeat(indentation, depth); };
	for (const char c : json) {
		if (c == '"' && !is_escaped) is_in_text = !is_in_text;
		// An escaped backslash escapes nothing itself, so in "a\\" the last quote ends the string.
		is_escaped = c == '\\' && !is_escaped;
		// The closing quote has already cleared is_in_text, hence the second test.
		if (is_in_text || c == '"') {
			text += c;
			continue;
		}
		switch (c) {
		case '{':
		case '[':
			text += c;
			++depth;
			new_line();
			break;
		case '}':
		case ']':
			// Lowered before the line break, so the bracket lines up with the line that opened it.
			--depth;
			new_line();
			text += c;
			break;
		case ',':
			text += c;
			new_line();
			break;
		case ':': text += ": "; break;
		case ' ':
		case '\t':
		case '\n': break;
		default: text += c;
		}
	}
	return text;
}

} // namespace hadrix
