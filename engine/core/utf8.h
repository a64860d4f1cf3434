// Texts are UTF-8. Where single characters matter, they are code points.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

inline constexpr char32_t REPLACEMENT_CHARACTER = 0xFFFD;

void append_utf8(std::string& text, char32_t character); // what is no character becomes the replacement one

// The character at the start of the text, which is cut off. A damaged byte gives the replacement character.
char32_t next_character(std::string_view& text);

size_t count_characters(std::string_view text);
// The byte at which a character begins; the length when there are no so many.
size_t byte_of_character(std::string_view text, size_t character);

std::string_view trimmed(std::string_view text); // without white space around it
// Every place, once: what the replacement brings in stays. An empty text stands nowhere.
void replace_all(std::string& text, std::string_view found, std::string_view replacement);

} // namespace engine
