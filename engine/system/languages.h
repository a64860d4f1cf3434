// Locale-aware text, numbers and dates for display. Strings are UTF-8; invalid sequences are tolerated. For
// locale-independent forms see engine/values/number_text.h.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

class Date;

// Languages are named as in "en", "pt-BR", "zh-Hans".
std::string device_language();                     // from the desktop's locale; "en-US" if unset
std::string player_language();                     // device_language() until set_player_language() is called
void set_player_language(const std::string& name); // affects the functions below

// Collates in the player's language and returns a negative, zero or positive value. Only identical strings
// give 0.
int compare_names(std::string_view a, std::string_view b);

std::string to_lower(std::string_view text); // locale-independent, for ids and searches
std::string to_upper(std::string_view text);
std::string to_player_lower(std::string_view text); // uses the rules of the player's language
std::string to_player_upper(std::string_view text);
std::string remove_accents(std::string_view text);

// Returns a substring. `first` and `count` are in code points.
std::string cut_text(std::string_view text, size_t first, size_t count = std::string_view::npos);
std::string repair_text(std::string_view text); // replaces invalid UTF-8 with U+FFFD

struct NumberStyle {
	// Halves are rounded away from 0.
	int least_decimals = 0;
	int most_decimals = 0;
	int least_digits = 1; // before the decimal mark, filled with zeros
	bool is_grouped = true;
};
std::string player_number(double value, const NumberStyle& style = {});
std::string player_percent(double fraction, const NumberStyle& style = {}); // 0.25 gives "25%"
// Returns "US$ 1.99" for the code "USD" and the sign "US$". Some languages write the sign last: "1,99 US$".
std::string player_price(double amount, const std::string& currency_code, const std::string& sign);
// Returns the grammatical form that a noun takes after this number: "one", "few", "many" or "other".
std::string player_plural_form(double number);

// Dates are formatted without time zone conversion.
enum class DateLength { Short, Long };
std::string player_date(const Date& date, DateLength length); // "6/15/2024", "Saturday, June 15, 2024"
std::string player_time(const Date& date, DateLength length); // "1:45 PM", "1:45:30 PM"

} // namespace engine
