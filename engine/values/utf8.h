// Texts are UTF-8. Where single characters matter, they are code points.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

inline constexpr char32_t REPLACEMENT_CHARACTER = 0xFFFD;

void append_utf8(std::string& text, char32_t character); // an invalid code point is written as U+FFFD

// Removes and returns the first character of the text. Returns U+FFFD for invalid UTF-8.
char32_t next_character(std::string_view& text);

size_t count_characters(std::string_view text);
// Returns the byte offset of a character index, or text.size() if the index is past the end.
size_t byte_of_character(std::string_view text, size_t character);

// Marks in a text where a long word may break: a soft hyphen, drawn as a hyphen when a line ends there, and a
// zero width space, which is never drawn. A search must ignore both.
inline constexpr std::string_view SOFT_HYPHEN = "\u00AD", ZERO_WIDTH_SPACE = "\u200B";
std::string without_soft_breaks(std::string text);

bool is_white_space(char32_t character); // in any script; false for a zero width space
// Returns the text without white space around it, and without characters in front that are never drawn.
std::string_view trimmed(std::string_view text);
// Replaces every occurrence in one pass; inserted text is not searched again. Does nothing if `found` is
// empty.
void replace_all(std::string& text, std::string_view found, std::string_view replacement);

} // namespace engine
