/*
 * Converts loosely typed values in two layers. Static to_*() functions each try one conversion and
 * return nullopt on failure; a Target pairs such a function with the matching is_*() test, and
 * converted() runs both and logs. The public try_convert_to_*() and *_or_default() functions
 * differ only in what they make of nullopt. A test result decides only whether a warning is
 * logged, so a value can fail its test and still convert. Dates with a format and enums take their
 * own paths, through converted_date() and to_enum().
 */
#include "framework/runtime/text/object_parser.h"

#include "engine/core/developer_build.h"
#include "engine/core/log.h"
#include "engine/system/languages.h"
#include "engine/values/number_text.h"
#include "engine/values/utf8.h"

#include <cmath>
#include <limits>

namespace hadrix {

using engine::Date;
using engine::Value;

// Ignores case but not surrounding spaces. to_bool() trims before calling this and is_bool() does
// not, so " True " converts to true and still counts as a format mismatch.
static std::optional<bool> truth_in(std::string_view text)
{
	const std::string word = engine::to_lower(text);
	if (word == "true" || word == "false") return word == "true";
	return {};
}

// Strings must be one of the two words, so the text "1" fails, while the number 1 gives true. For
// numbers everything but zero is true, 0.5 included.
static std::optional<bool> to_bool(const Value& obj)
{
	if (const auto* text = obj.get_if<std::string>()) return truth_in(engine::trimmed(*text));
	if (!obj.is_number() && obj.kind() != Value::Bool) return {};
	return obj.as_double() != 0;
}

// Only an empty Value fails. Other kinds are rendered by text(), although is_string() accepts
// nothing but Text, so a number converts with a mismatch warning.
static std::optional<std::string> to_string(const Value& obj)
{
	return obj.is_nothing() ? std::nullopt : std::optional(obj.text());
}

// A single character gives its code point, not the digit it shows: the character '7' becomes 55,
// but the string "7" becomes 7.
static std::optional<int32_t> to_int(const Value& obj)
{
	if (const auto* text = obj.get_if<std::string>()) return engine::parse_int(*text);
	if (const auto* character = obj.get_if<char32_t>()) return int32_t(*character);
	if (!obj.is_number() && obj.kind() != Value::Bool) return {};
	const double rounded = std::nearbyint(obj.as_double()); // halves to the even neighbour
	using Limits = std::numeric_limits<int32_t>;
	// The check must precede the cast, because casting a double that does not fit is undefined. It
	// is written as a negation so that NaN, which fails both comparisons, is rejected too. It
	// looks at the rounded number: 2147483647.4 rounds down and passes, 2147483647.5 rounds up to
	// 2147483648 and fails.
	if (!(rounded >= Limits::min() && rounded <= Limits::max())) return {};
	return int32_t(rounded);
}

static std::optional<double> to_double(const Value& obj)
{
	if (const auto* text = obj.get_if<std::string>()) return engine::parse_double(*text);
	if (!obj.is_number() && obj.kind() != Value::Bool) return {};
	return obj.as_double();
}

static std::optional<float> to_float(const Value& obj)
{
	// Text is parsed straight to float, since a detour through double would round twice.
	if (const auto* text = obj.get_if<std::string>()) return engine::parse_float(*text);
	const auto number = to_double(obj);
	return number ? std::optional(float(*number)) : std::nullopt;
}

// Numbers are not taken as dates; only a held Date or text that parses will do.
static std::optional<Date> to_date_time(const Value& obj)
{
	if (const auto* text = obj.get_if<std::string>()) return Date::parse(*text);
	const Date* date = obj.get_if<Date>();
	return date ? std::optional(*date) : std::nullopt;
}

// Gives the common prefix of the log lines, such as "ObjectExtensions: try_convert_to_int: ".
static std::string heading(std::string_view operation)
{
	return "ObjectExtensions: " + std::string(operation) + ": ";
}

// How to convert and validate one type, and its name in error messages.
template<class T> struct Target {
	std::string_view kind;
	// Consulted for the warning only; a false result does not stop the conversion.
	bool (*test)(const Value&);
	std::optional<T> (*convert)(const Value&);
};
static constexpr Target<bool> BOOL{"bool", ObjectParser::is_bool, to_bool};
static constexpr Target<std::string> STRING{"string", ObjectParser::is_string, to_string};
static constexpr Target<int32_t> INT{"int", ObjectParser::is_int, to_int};
static constexpr Target<double> DOUBLE{"double", ObjectParser::is_double, to_double};
static constexpr Target<float> FLOAT{"float", ObjectParser::is_float, to_float};
static constexpr Target<Date> DATE_TIME{"DateTime", ObjectParser::is_date_time, to_date_time};

// The conversion runs first and its result is returned unchanged on every path; what follows only
// logs. One call can log twice: "abc" as an int fails is_int(), which gives the warning, and
// to_int(), which gives the error.
template<class T>
static std::optional<T> converted(const Value& obj, const Target<T>& target, std::string_view operation,
                                  bool show_errors)
{
	std::optional<T> value = target.convert(obj);
	// Returning here also spares the test, which may have to render and parse the value as text.
	if (!show_errors || !engine::is_developer_build()) return value;
	if (obj.is_nothing()) {
		engine::log_error(heading(operation) + "Invalid obj provided");
		return value;
	}
	if (!target.test(obj))
		engine::log_warning(heading(operation) + "value does not match expected " + std::string(target.kind) +
		                    " formats: " + obj.text());
	if (!value)
		engine::log_error(heading(operation) + "Error converting object: " + obj.text() +
		                  " to type. Exception: it is no " + std::string(target.kind));
	return value;
}

static std::optional<Date> converted_date(const Value& obj, std::string_view format,
                                          std::string_view operation, bool show_errors)
{
	// Without a format the common path applies. With one, the value is always read through its
	// text, even if it already holds a Date, so that text has to fit the format.
	if (format.empty() || obj.is_nothing()) return converted(obj, DATE_TIME, operation, show_errors);
	const std::string text = obj.text();
	const std::optional<Date> date = Date::parse(text, format);
	if (date || !show_errors || !engine::is_developer_build()) return date;
	if (text.empty())
		engine::log_error(heading(operation) + "Error converting object: " + text + " to formatted string.");
	else
		engine::log_error(heading(operation) + "Could not parse date string: " + text +
		                  " using format: " + std::string(format));
	return {};
}

bool ObjectParser::is_bool(const Value& obj)
{
	if (const auto* text = obj.get_if<std::string>()) return truth_in(*text).has_value();
	// One-byte integers fail this test, yet to_bool() still converts them.
	return obj.kind() == Value::Bool ||
	       (obj.is_number() && obj.kind() != Value::Int8 && obj.kind() != Value::UInt8);
}

bool ObjectParser::is_string(const Value& obj) { return obj.kind() == Value::Text; }
// Judges the text form and not the kind, so a value of another kind passes if its text parses as
// an int.
bool ObjectParser::is_int(const Value& obj) { return engine::parse_int(obj.text()).has_value(); }
bool ObjectParser::is_double(const Value& obj)
{
	// Checking the kind first spares a held double the round trip through text.
	return obj.kind() == Value::Double || engine::parse_double(obj.text()).has_value();
}
bool ObjectParser::is_float(const Value& obj)
{
	return obj.kind() == Value::Float || engine::parse_float(obj.text()).has_value();
}
bool ObjectParser::is_date_time(const Value& obj)
{
	return obj.kind() == Value::DateTime || Date::parse(obj.text()).has_value();
}

bool ObjectParser::try_convert_to_bool(const Value& obj, bool& value, bool show_errors)
{
	const auto result = converted(obj, BOOL, "try_convert_to_bool", show_errors);
	value = result.value_or(false);
	return result.has_value();
}
bool ObjectParser::try_convert_to_string(const Value& obj, std::string& value, bool show_errors)
{
	const auto result = converted(obj, STRING, "try_convert_to_string", show_errors);
	value = result.value_or("");
	return result.has_value();
}
bool ObjectParser::try_convert_to_int(const Value& obj, int32_t& value, bool show_errors)
{
	const auto result = converted(obj, INT, "try_convert_to_int", show_errors);
	value = result.value_or(0);
	return result.has_value();
}
bool ObjectParser::try_convert_to_double(const Value& obj, double& value, bool show_errors)
{
	const auto result = converted(obj, DOUBLE, "try_convert_to_double", show_errors);
	value = result.value_or(0);
	return result.has_value();
}
bool ObjectParser::try_convert_to_float(const Value& obj, float& value, bool show_errors)
{
	const auto result = converted(obj, FLOAT, "try_convert_to_float", show_errors);
	value = result.value_or(0);
	return result.has_value();
}
bool ObjectParser::try_convert_to_date_time(const Value& obj, Date& value, std::string_view string_format,
                                            bool show_errors)
{
	const auto result = converted_date(obj, string_format, "try_convert_to_date_time", show_errors);
	value = result.value_or(Date());
	return result.has_value();
}

// The default replaces failures only: the text "false" with a default of true still returns false.
bool ObjectParser::bool_or_default(const Value& obj, bool default_value, bool show_errors)
{
	return converted(obj, BOOL, "bool_or_default", show_errors).value_or(default_value);
}
// The default is used for an empty Value but not for a held empty string, which is a successful
// conversion.
std::string ObjectParser::string_or_default(const Value& obj, std::string default_value, bool show_errors)
{
	return converted(obj, STRING, "string_or_default", show_errors).value_or(std::move(default_value));
}
int32_t ObjectParser::int_or_default(const Value& obj, int32_t default_value, bool show_errors)
{
	return converted(obj, INT, "int_or_default", show_errors).value_or(default_value);
}
double ObjectParser::double_or_default(const Value& obj, double default_value, bool show_errors)
{
	return converted(obj, DOUBLE, "double_or_default", show_errors).value_or(default_value);
}
float ObjectParser::float_or_default(const Value& obj, float default_value, bool show_errors)
{
	return converted(obj, FLOAT, "float_or_default", show_errors).value_or(default_value);
}
Date ObjectParser::date_time_or_default(const Value& obj, Date default_value, std::string_view string_format,
                                        bool show_errors)
{
	return converted_date(obj, string_format, "date_time_or_default", show_errors).value_or(default_value);
}

bool ObjectParser::is_enum(const Value& obj, const engine::EnumTable& table)
{
	// Tables are compared by address. A member of another enum is not refused here but judged by
	// its text below.
	if (const auto* member = obj.get_if<engine::EnumValue>(); member && member->table == &table) return true;
	const std::string text = obj.text();
	const auto number = engine::parse_int(text);
	// Text that parses as a number must belong to a named member; it is not looked up as a name as
	// well.
	return number ? !table.name_of(*number).empty() : table.find(engine::trimmed(text)) != nullptr;
}

// Tries the value as a number first and as a member name second. The result is the member's
// number, which the templates in the header cast to the enum type.
std::optional<int32_t> ObjectParser::to_enum(const Value& obj, const engine::EnumTable& table,
                                             std::string_view operation, bool show_errors)
{
	// Folding the build check into the flag silences fail() and skips the is_enum() test outside
	// developer builds.
	show_errors &= engine::is_developer_build();
	const auto fail = [&](const std::string& message) -> std::optional<int32_t> {
		if (show_errors) engine::log_error(heading(operation) + message);
		return {};
	};
	if (obj.is_nothing()) return fail("Invalid obj provided");
	// This only warns, and the conversion goes on: a value that is_enum() refuses may still be
	// accepted below.
	if (show_errors && !is_enum(obj, table))
		engine::log_warning("DictionaryExtensions: " + std::string(operation) +
		                    (operation == "try_convert_to_enum" ? "<T>" : "") +
		                    ": value does not match expected formats for enum type: " + table.name +
		                    " value: " + obj.text());
	// to_int() also accepts bools, characters and fractions, so 2.5 selects the member with value
	// 2. Once there is a number, the name lookup is out of reach: a number without a member fails
	// at once.
	if (const auto number = to_int(obj)) {
		if (!table.name_of(*number).empty()) return number;
		return fail("Could not parse int: " + engine::number_text(*number) + " to enum type: " + table.name);
	}
	const std::string text = obj.text();
	// Spaces around the name are ignored, but the error below shows the text as it came.
	if (const auto* member = table.find(engine::trimmed(text))) return member->value;
	return fail("Could not parse string: " + text + " to enum type: " + table.name);
}

// Serves the to_type() template, which calls it after a failed lookup and has already checked
// show_errors. `conversion` is put directly before the message, so any separator must be part of
// it.
void ObjectParser::report_type(const Value& obj, std::string_view operation, std::string_view conversion,
                               std::string_view type)
{
	if (!engine::is_developer_build()) return;
	if (obj.is_nothing())
		engine::log_error(heading(operation) + "Invalid obj provided");
	else
		engine::log_error("ObjectExtensions: " + std::string(conversion) + "Could not convert obj " +
		                  obj.text() + " to type: " + std::string(type));
}

} // namespace hadrix
