// Substring search and replacement.
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace game::StringHelper {

// Empty terms are ignored. An empty text never matches.
bool contains_all(std::string_view text, std::span<const std::string> terms);
bool contains_any(std::string_view text, std::span<const std::string> terms);
bool contains_any(std::span<const std::string> texts, std::span<const std::string> terms);
bool contains_lower(std::string_view text, std::string_view term); // case-insensitive
bool contains_lower(std::span<const std::string> texts, std::string_view term);

// These return the part before or after the first occurrence of `lookup`, or the whole text if it is not
// found.
std::string get_sub_string_prefix(std::string_view text, std::string_view lookup);
std::string get_sub_string_suffix(std::string_view text, std::string_view lookup);

// Replaces all occurrences.
std::string replace(std::string text, std::string_view found, std::string_view replacement);
std::string remove(std::string text, std::span<const std::string> words); // all occurrences, word by word
std::string remove_whitespace(std::string text);
std::string remove_diacritics(std::string_view text); // accented letters become plain ones

} // namespace game::StringHelper
