// Texts in texts: what search fields and ids ask.
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace game::StringHelper {

// Empty terms are passed over; an empty text contains nothing.
bool contains_all(std::string_view text, std::span<const std::string> terms);
bool contains_any(std::string_view text, std::span<const std::string> terms);
bool contains_any(std::span<const std::string> texts, std::span<const std::string> terms);
bool contains_lower(std::string_view text, std::string_view term); // whatever the case
bool contains_lower(std::span<const std::string> texts, std::string_view term);

// What stands before or after the first occurrence; the whole text when there is none.
std::string get_sub_string_prefix(std::string_view text, std::string_view lookup);
std::string get_sub_string_suffix(std::string_view text, std::string_view lookup);

std::string replace(std::string text, std::string_view found, std::string_view replacement); // everywhere
std::string remove(std::string text, std::span<const std::string> words); // one after the other, everywhere
std::string remove_whitespace(std::string text);
std::string remove_diacritics(std::string_view text); // accented letters become plain ones

} // namespace game::StringHelper
