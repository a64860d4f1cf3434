/*
 * Turns numbers, pairs of numbers and times into text for ids. Doubles that fit go on to the
 * integer overloads, and larger ones get an exponent. The finished text goes to the string
 * overload of append(), which deals with the pipe, empty texts and repeated endings.
 */
#include "game/text/id_texts.h"

#include "engine/values/format.h"
#include "game/text/timer_texts.h"
#include "game/util/math_helper_quib.h"

#include <charconv>

namespace game::StringHelper {

// NaN fails this comparison too and therefore takes the exponent path, where it has no 'e' and is
// returned as it is.
static bool is_small(double value) { return value < 2147483647; }
static std::string number_id(int32_t value) { return engine::format_number(value, "000"); }
static std::string exponent_id(double value)
{
	// 1.5e12 is first written as "1.500000e+12"; the exponent is then parsed and padded to three
	// digits, which gives "1.500000e012".
	char buffer[40];
	const auto [end, error] =
	    std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific, 6);
	const std::string_view text(buffer, end);
	const size_t exponent = text.find('e');
	if (exponent == text.npos) return std::string(text); // infinite
	return engine::format("{0}e{1:000}", std::string(text.substr(0, exponent)),
	                      engine::parse_int(text.substr(exponent + 1)).value());
}
static std::string range_id(const std::string& a, const std::string& b) { return a == b ? a : a + "-" + b; }

std::string append(std::string source, int32_t value, bool ignore_invalid, bool add_pipe)
{
	return append(std::move(source), number_id(value), ignore_invalid, add_pipe);
}

std::string append(std::string source, int32_t value_a, int32_t value_b, bool ignore_invalid, bool add_pipe)
{
	return append(std::move(source), range_id(number_id(value_a), number_id(value_b)), ignore_invalid,
	              add_pipe);
}

std::string append(std::string source, double value, bool ignore_invalid, bool add_pipe)
{
	if (is_small(value))
		return append(std::move(source), MathHelperQuib::to_int(value), ignore_invalid, add_pipe);
	return append(std::move(source), exponent_id(value), ignore_invalid, add_pipe);
}

std::string append(std::string source, double value_a, double value_b, bool ignore_invalid, bool add_pipe)
{
	// One large end is enough to write both with exponents: 5 and 3e9 give
	// "5.000000e000-3.000000e009".
	if (is_small(value_a) && is_small(value_b))
		return append(std::move(source), MathHelperQuib::to_int(value_a), MathHelperQuib::to_int(value_b),
		              ignore_invalid, add_pipe);
	return append(std::move(source), range_id(exponent_id(value_a), exponent_id(value_b)), ignore_invalid,
	              add_pipe);
}

std::string append_time(std::string source, double value, bool ignore_invalid, bool add_pipe)
{
	if (value <= 0 && ignore_invalid) return source;
	return append(std::move(source), build_stored_timer(value), ignore_invalid, add_pipe);
}

} // namespace game::StringHelper
