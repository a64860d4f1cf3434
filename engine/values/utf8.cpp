#include "engine/values/utf8.h"

#include <unicode/uchar.h>

namespace engine {

static bool is_continuation(char byte) { return (byte & 0xC0) == 0x80; }

void append_utf8(std::string& text, char32_t c)
{
	if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = REPLACEMENT_CHARACTER;
	if (c < 0x80) {
		text += char(c);
	} else if (c < 0x800) {
		text += char(0xC0 | c >> 6);
		text += char(0x80 | (c & 63));
	} else if (c < 0x10000) {
		text += char(0xE0 | c >> 12);
		text += char(0x80 | (c >> 6 & 63));
		text += char(0x80 | (c & 63));
	} else {
		text += char(0xF0 | c >> 18);
		text += char(0x80 | (c >> 12 & 63));
		text += char(0x80 | (c >> 6 & 63));
		text += char(0x80 | (c & 63));
	}
}

char32_t next_character(std::string_view& text)
{
	const auto first = uint8_t(text.front());
	text.remove_prefix(1);
	if (first < 0x80) return first;
	const size_t more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
	if (first < 0xC2 || first > 0xF4 || text.size() < more) return REPLACEMENT_CHARACTER;
	char32_t c = first & (63 >> more);
	for (size_t i = 0; i < more; ++i) {
		if (!is_continuation(text[i])) return REPLACEMENT_CHARACTER;
		c = c << 6 | (text[i] & 63);
	}
	static constexpr char32_t SMALLEST[] = {0, 0x80, 0x800, 0x10000};
	if (c < SMALLEST[more] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) return REPLACEMENT_CHARACTER;
	text.remove_prefix(more);
	return c;
}

size_t count_characters(std::string_view text)
{
	size_t count = 0;
	for (const char byte : text) count += !is_continuation(byte);
	return count;
}

size_t byte_of_character(std::string_view text, size_t character)
{
	size_t at = 0;
	for (; at < text.size(); ++at)
		if (!is_continuation(text[at]) && character-- == 0) break;
	return at;
}

std::string without_soft_breaks(std::string text)
{
	for (const std::string_view mark : {SOFT_HYPHEN, ZERO_WIDTH_SPACE}) replace_all(text, mark, {});
	return text;
}

bool is_white_space(char32_t character) { return u_isUWhiteSpace(UChar32(character)); }

// Whether a character is never drawn, such as a zero width space. Behind another one it can change how that
// is drawn: some emoji end with such a character.
static bool is_never_drawn(char32_t character)
{
	return u_hasBinaryProperty(UChar32(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

static bool is_visible_ascii(char byte) { return byte > ' ' && byte < 127; }

std::string_view trimmed(std::string_view text)
{
	while (text.starts_with(' ')) text.remove_prefix(1);
	while (text.ends_with(' ')) text.remove_suffix(1);
	// Most texts need no more, and looking up the properties of each of their characters takes long.
	if (text.empty() || (is_visible_ascii(text.front()) && is_visible_ascii(text.back()))) return text;

	const char* first = nullptr;
	const char* end = nullptr; // of the last character that is kept
	while (!text.empty()) {
		const char* const start = text.data();
		const char32_t character = next_character(text);
		if (is_white_space(character) || (!first && is_never_drawn(character))) continue;
		if (!first) first = start;
		end = text.data();
	}
	return {first, end};
}

void replace_all(std::string& text, std::string_view found, std::string_view replacement)
{
	if (found.empty()) return;
	for (size_t at = 0; (at = text.find(found, at)) != text.npos; at += replacement.size())
		text.replace(at, found.size(), replacement);
}

} // namespace engine
