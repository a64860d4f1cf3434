// Texts, numbers and dates as people write them. Texts are UTF-8; broken ones do no harm.
// What machines read is written elsewhere, in one form for all languages.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

class Date;

// Languages are named as in "en", "pt-BR", "zh-Hans".
std::string device_language();                     // as the desktop is set; "en-US" when it doesn't say
std::string player_language();                     // the device's until somebody sets another
void set_player_language(const std::string& name); // for all that follows

// The order of names in the player's language: below 0, 0 or above. Only equal texts give 0.
int compare_names(std::string_view a, std::string_view b);

std::string to_lower(std::string_view text); // the same in every language: for ids and searches
std::string to_upper(std::string_view text);
std::string to_player_lower(std::string_view text); // as the player's language has it
std::string to_player_upper(std::string_view text);
std::string remove_accents(std::string_view text);

// Counts in code points, as count_characters() does.
std::string cut_text(std::string_view text, size_t first, size_t count = std::string_view::npos);
std::string repair_text(std::string_view text); // what is no UTF-8 becomes U+FFFD

struct NumberStyle {
	int least_decimals = 0, most_decimals = 0; // halves are rounded away from 0
	int least_digits = 1;                      // before the decimal mark, filled with zeros
	bool is_grouped = true;
};
std::string player_number(double value, const NumberStyle& style = {});
std::string player_percent(double fraction, const NumberStyle& style = {}); // 0.25 gives "25%"

// Dates are shown as they are, in no other time zone.
enum class DateLength { Short, Long };
std::string player_date(const Date& date, DateLength length); // "6/15/2024", "Saturday, June 15, 2024"
std::string player_time(const Date& date, DateLength length); // "1:45 PM", "1:45:30 PM"

} // namespace engine
