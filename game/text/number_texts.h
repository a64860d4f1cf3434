// How the game writes numbers, percentages and progress: short enough for a small screen.
#pragma once

#include "game/enums/number_format.h"

#include <array>
#include <map>
#include <string>

namespace engine {
class Date;
}

namespace game::StringHelper {

// What follows the mantissa of a large number: one step for each factor of a thousand, "k" first.
extern const std::array<std::string, 102> LARGE_NUMBERS;

inline NumberFormat s_number_format = NumberFormat::Default;
inline void set_number_format(NumberFormat format) { s_number_format = format; }

// "12.5", "999,999", "2.5 mil", "-3 aa"; with the Scientific format "1.23e15". Trimmed numbers have no zeros
// at the end of their decimals.
std::string to_string(double value, int32_t precision = 2, bool trim_zeros = true);
// Returns the unsigned mantissa and stores the suffix in `suffix`.
std::string to_string(double value, int32_t precision, std::string& suffix);
std::string to_string(const engine::Date& value); // "2024-06-15T13:45:30.0000000Z"

// Like to_string(value, 2, true), but in the same form in every language: for ids and saved texts.
std::string to_stored_string(double value);
// For statistics and receipts: the same in every language.
std::string to_metric(double value);
std::string to_metric(float value);
std::string to_metric(int32_t value); // "005"

std::string get_text(int32_t value); // "Zero" to "Twenty"

// The result is the "+" or "-" selected by `sign`, then the prefix, then the number.
std::string build_string(double quantity, int32_t sign, const std::string& prefix, int32_t precision = 2,
                         bool trim_zeros = true);

std::string build_percent(double percent, int32_t sign, int32_t precision = 2,
                          bool trim_zeros = true); // "+25%"
std::string build_percent_free(float percent);     // "05%\nFREE!"

std::string build_progress(double current, double total); // "2.5 mil / 3 mil"
std::string build_progress(int32_t current, int32_t total);
std::string build_progress(const std::string& prefix, double current, double total);
std::string build_progress(const std::string& prefix, int32_t current, int32_t total);

std::string build_vertical(std::string_view source); // one character per line

// Returns `save_key_base` with "{0}" replaced by `key`, padded to three digits. Cached in `keys`.
const std::string& get_save_key(std::map<int32_t, std::string>& keys, int32_t key,
                                const std::string& save_key_base);

} // namespace game::StringHelper
