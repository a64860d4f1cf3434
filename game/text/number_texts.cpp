/*
 * Writes numbers for two readers: the player, in the form of the current language, and the
 * machine, in a fixed format. write_number() chooses by size between plain digits, scientific
 * notation and a mantissa with a unit, and most of the public functions end there. The builders
 * put signs, prefixes, percent marks and totals around its result. The parsed unit names are kept
 * between calls and renewed when the language's text changes.
 */
#include "game/text/number_texts.h"

#include "engine/content/texts.h"
#include "engine/system/languages.h"
#include "engine/values/date.h"
#include "engine/values/format.h"
#include "engine/values/number_text.h"
#include "engine/values/utf8.h"
#include "game/util/math_helper_quib.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <ranges>
#include <vector>

namespace game::StringHelper {

// Fills 4 + 26 + 26 + 26 + 20 = 102 entries: the four names, then "aa" to "zz", "Aa" to "Zz", "AA"
// to "ZZ" and "aaa" to "ttt". The position gives the value, so a change of order changes what the
// suffixes mean.
static std::array<std::string, 102> make_suffixes()
{
	std::array<std::string, 102> suffixes{"k", "mil", "bil", "tri"};
	size_t next = 4;
	for (char c = 'a'; c <= 'z'; ++c) suffixes[next++] = {c, c};
	for (char c = 'A'; c <= 'Z'; ++c) suffixes[next++] = {c, char(c - 'A' + 'a')};
	for (char c = 'A'; c <= 'Z'; ++c) suffixes[next++] = {c, c};
	for (char c = 'a'; c <= 't'; ++c) suffixes[next++] = {c, c, c};
	return suffixes;
}

const std::array<std::string, 102> LARGE_NUMBERS = make_suffixes();

namespace {

constexpr int32_t MAX_DECIMALS = 13;

// Returns the power of ten that a suffix stands for, exactly as a literal would give it.
double value_of_suffix(size_t index)
{
	// Made once, on first use. Index 0 is 1e3 and index 101 is 1e306; one more entry would be
	// 1e309, which no double can hold.
	static const auto values = [] {
		std::array<double, 102> made{};
		for (size_t i = 0; i < made.size(); ++i)
			made[i] = *engine::parse_double("1e" + std::to_string(3 * (i + 1)));
		return made;
	}();
	return values[index];
}

enum class Reader { Player, Machine };

struct Unit {
	double value = 1;
	std::string suffix; // with the blank before it; empty for a number below a million
};

// Returns the units that the player's language has names for, smallest first. Languages differ in what a
// billion is, and some count in ten thousands.
const std::vector<Unit>& named_units()
{
	// The text is fetched on each call but parsed only when it differs from the last one. Callers
	// get a reference to this list, and a later call may refill it.
	static std::string s_text;
	static std::vector<Unit> s_units;
	const std::string& text = engine::Texts::get("UNITS_LARGE_NUMBER"); // "6 mil|9 bil|12 tri"
	if (text == s_text) return s_units;
	s_text = text;
	s_units.clear();
	// When no '|' is left, min() turns npos into the last index, so `start` becomes the size of
	// the text and the loop ends.
	for (size_t start = 0; start < text.size();
	     start = std::min(text.find('|', start), text.size() - 1) + 1) {
		// The digits are a power of ten: "6 mil" gives 1e6 and " mil", with its blank.
		const size_t name = text.find_first_not_of("0123456789", start);
		if (const auto value = engine::parse_double("1e" + text.substr(start, name - start)))
			s_units.push_back({*value, text.substr(name, text.find('|', start) - name)});
	}
	return s_units;
}

// Returns the largest unit that the number reaches. Beyond the named ones, all readers get the same letters.
Unit unit_of(double absolute, Reader reader)
{
	// Searches from the largest suffix down. The negated comparison lets NaN fall through to index
	// 0, which gets no unit, so thousands are written out.
	size_t index = LARGE_NUMBERS.size() - 1;
	while (index > 0 && !(absolute >= value_of_suffix(index))) --index;
	if (index == 0) return {};
	// Up to this index the player's own names are tried, largest first, hence the reversed view. A
	// number that reaches none of them falls back to the built-in suffix.
	constexpr size_t NAMED = 3; // "mil", "bil", "tri"
	if (reader == Reader::Player && index <= NAMED)
		for (const Unit& unit : named_units() | std::views::reverse)
			if (absolute >= unit.value) return unit;
	return {value_of_suffix(index), " " + LARGE_NUMBERS[index]};
}

std::string write(double value, int32_t least_decimals, int32_t most_decimals, bool is_grouped, Reader reader)
{
	if (reader == Reader::Player)
		return engine::player_number(
		    value,
		    {.least_decimals = least_decimals, .most_decimals = most_decimals, .is_grouped = is_grouped});
	// Grouped with 0 to 2 decimals this gives "#,0.##", with exactly 2 "#,0.00". `least_decimals`
	// must not exceed `most_decimals`, or the count of '#' would be negative before the cast.
	std::string pattern = is_grouped ? "#,0" : "0";
	if (most_decimals > 0)
		pattern += "." + std::string(size_t(least_decimals), '0') +
		           std::string(size_t(most_decimals - least_decimals), '#');
	return engine::format_number(value, pattern);
}

std::string write_small(double value, int32_t precision, bool trim_zeros, Reader reader)
{
	// From 99.9 on, the fraction is dropped with floor(), which moves negative numbers away from
	// zero: 1234.9 becomes 1234, but -100.5 becomes -101.
	if (std::abs(value) >= 99.9) return write(std::floor(value), 0, 0, true, reader);
	// A negative precision means two decimals here, none in write_mantissa() and the maximum in
	// write_scientific().
	const int32_t decimals = precision < 0 ? 2 : std::min(precision, 2);
	return write(value, trim_zeros ? 0 : decimals, decimals, true, reader);
}

std::string write_mantissa(double value, int32_t precision, bool trim_zeros, Reader reader)
{
	// Trimming the zeros also turns off the grouping.
	const int32_t decimals = std::clamp(precision, 0, MAX_DECIMALS);
	return trim_zeros ? write(value, 0, decimals, false, reader)
	                  : write(value, decimals, decimals, true, reader);
}

std::string write_scientific(double value, int32_t precision, Reader reader)
{
	const int32_t decimals = precision >= 0 && precision < MAX_DECIMALS ? precision : MAX_DECIMALS;
	char buffer[40];
	const auto [end, error] =
	    std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific, decimals);
	const std::string_view text(buffer, end);
	const size_t exponent = text.find('e');
	if (exponent == text.npos) return engine::number_text(value); // infinite
	// The mantissa is parsed back so that it can be written in the reader's form. The exponent
	// loses its plus sign and leading zeros: "1.50e+12" ends in "e12".
	return write(*engine::parse_double(text.substr(0, exponent)), decimals, decimals, false, reader) + "e" +
	       std::to_string(*engine::parse_int(text.substr(exponent + 1)));
}

std::string write_number(double value, int32_t precision, bool trim_zeros, Reader reader)
{
	const double absolute = std::abs(value);
	const bool is_precise = precision >= 3;
	// A precision of 3 or more moves this limit from a million to a trillion and the one for
	// exponents from a billion to a thousand trillion.
	if (absolute <= (is_precise ? 999'999'999'999.9 : 999'999.9))
		return write_small(value, precision, trim_zeros, reader);
	const double exponent_limit = is_precise ? 999'999'999'999'999.9 : 999'999'999.9;
	if (absolute > exponent_limit && s_number_format == NumberFormat::Scientific)
		return write_scientific(value, precision, reader);
	const Unit unit = unit_of(absolute, reader);
	// The mantissa is made from the absolute value, so the minus is added here.
	const char* const sign = !(value < 0) ? "" : unit.suffix.empty() ? "- " : "-";
	return sign + write_mantissa(absolute / unit.value, precision, trim_zeros, reader) + unit.suffix;
}

// Removes the error of the binary fraction: 1.15 gives 115, not 114.99..., which would be rounded down to
// 114.
double to_hundredths(double fraction)
{
	// Keeps four decimals of the percentage: 0.1234567 gives 12.3457. Larger fractions are only
	// scaled.
	return std::abs(fraction) < 1e9 ? std::round(fraction * 1e6) / 1e4 : fraction * 100;
}

std::string sign_text(int32_t sign) { return sign > 0 ? "+" : sign < 0 ? "-" : ""; }

} // namespace

std::string to_string(double value, int32_t precision, bool trim_zeros)
{
	return write_number(value, precision, trim_zeros, Reader::Player);
}

std::string to_stored_string(double value)
{
	// Units are used here as well: 2500000 gives "2.5 mil", whatever the player's language.
	return write_number(value, 2, /*trim_zeros=*/true, Reader::Machine);
}

std::string to_string(double value, int32_t precision, std::string& suffix)
{
	// The sign is lost here, and the unit goes to `suffix` without its blank. A number without a
	// unit ignores `precision` and shows up to two decimals.
	const double absolute = std::abs(value);
	const Unit unit = unit_of(absolute, Reader::Player);
	suffix = unit.suffix;
	engine::replace_all(suffix, "\u00A0", " ");
	suffix = engine::trimmed(suffix);
	return suffix.empty() ? write(absolute, 0, 2, false, Reader::Player)
	                      : write_mantissa(absolute / unit.value, precision, false, Reader::Player);
}

std::string to_string(const engine::Date& value)
{
	// The seven digits are the ticks left over from the whole second. The end tells the kind of
	// date: "Z" for Utc, nothing for Unspecified, otherwise the offset from UTC.
	std::string text = value.text("yyyy-MM-ddTHH:mm:ss") +
	                   engine::format(".{0:0000000}", value.ticks() % engine::TimeSpan::PER_SECOND);
	if (value.kind() == engine::Date::Utc) return text + "Z";
	if (value.kind() == engine::Date::Unspecified) return text;
	const auto offset = int32_t(std::lround((value - value.to_utc()).total_minutes()));
	// The sign is already written, so both parts are made positive: -210 minutes gives "-03:30".
	return text + (offset < 0 ? "-" : "+") +
	       engine::format("{0:00}:{1:00}", std::abs(offset) / 60, std::abs(offset) % 60);
}

std::string to_metric(double value)
{
	return value > 1e12 ? write_number(value, 2, /*trim_zeros=*/true, Reader::Machine)
	                    : engine::format_number(value, "0.##");
}
std::string to_metric(float value) { return engine::format_number(double(value), "0.##"); }
std::string to_metric(int32_t value) { return engine::format_number(value, "000"); }

std::string get_text(int32_t value)
{
	static constexpr const char* WORDS[] = {
	    "Zero",     "One",     "Two",     "Three",     "Four",     "Five",     "Six",
	    "Seven",    "Eight",   "Nine",    "Ten",       "Eleven",   "Twelve",   "Thirteen",
	    "Fourteen", "Fifteen", "Sixteen", "Seventeen", "Eighteen", "Nineteen", "Twenty"};
	return value >= 0 && size_t(value) < std::size(WORDS) ? WORDS[value] : "TODO";
}

std::string build_string(double quantity, int32_t sign, const std::string& prefix, int32_t precision,
                         bool trim_zeros)
{
	// A quantity of zero gets no sign, and a negative one brings its own minus from to_string().
	return (quantity > 0 ? sign_text(sign) : "") + prefix + to_string(quantity, precision, trim_zeros);
}

std::string build_percent(double percent, int32_t sign, int32_t precision, bool trim_zeros)
{
	return sign_text(sign) + to_string(to_hundredths(percent), precision, trim_zeros) + "%";
}

std::string build_percent_free(float percent)
{
	// Pads to two digits, so 0.05 gives "05%".
	return engine::format("{0:00}%\nFREE!", MathHelperQuib::to_int(to_hundredths(percent)));
}

std::string build_progress(double current, double total) { return build_progress("", current, total); }
std::string build_progress(int32_t current, int32_t total) { return build_progress("", current, total); }
std::string build_progress(const std::string& prefix, double current, double total)
{
	return prefix + to_string(current) + " / " + prefix + to_string(total);
}
std::string build_progress(const std::string& prefix, int32_t current, int32_t total)
{
	// Unlike the overload for doubles, this writes plain digits without units and raises a
	// negative `current` to 0: -3 of 5 gives "0 / 5".
	return prefix + std::to_string(std::max(current, 0)) + " / " + prefix + std::to_string(total);
}

std::string build_vertical(std::string_view source)
{
	std::string text;
	// next_character() takes a whole character off the front, so letters of several bytes stay
	// intact.
	while (!source.empty()) {
		if (!text.empty()) text += '\n';
		engine::append_utf8(text, engine::next_character(source));
	}
	return text;
}

const std::string& get_save_key(std::map<int32_t, std::string>& keys, int32_t key,
                                const std::string& save_key_base)
{
	// The text is formatted only when the key is new; later calls return it even if they pass
	// another base. References into a std::map stay valid while other keys are added.
	const auto [place, is_new] = keys.try_emplace(key);
	if (is_new) place->second = engine::format(save_key_base, to_metric(key));
	return place->second;
}

} // namespace game::StringHelper
