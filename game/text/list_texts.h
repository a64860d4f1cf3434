// Parses the list formats of remote variables: "3|5|9", "5,-2|10,-1", "AutoMerge,30|CandyRush,4",
// "Tiger|WolfGrey". Numbers always use the English format, whatever the player's language.
#pragma once

#include "engine/values/number_text.h"
#include "game/util/enum_helper.h"

namespace game {

enum class Rarity : int32_t;

namespace StringHelper {

// Splits the text, drops empty entries and then trims the rest.
std::vector<std::string> split_list(std::string_view text, std::string_view separator = "|");
// Splits an entry at its commas into trimmed fields, and drops empty ones.
std::vector<std::string> split_list_entry(std::string_view entry);

// Entries that fail to parse are skipped.
std::vector<int32_t> parse_ints(std::string_view text, std::string_view separator = "|");
std::vector<float> parse_floats(std::string_view text, std::string_view separator = "|");
std::vector<double> parse_doubles(std::string_view text, std::string_view separator = "|");
// Gives the numbers to Common, Uncommon and so on up to Global, for as many as there are.
std::map<Rarity, double> parse_by_rarity(std::string_view text);

template<class T> std::optional<T> parse_field(const std::string& field)
{
	if constexpr (std::is_enum_v<T>) {
		const T value = EnumHelper::parse_enum<T>(field);
		return EnumHelper::is_invalid(value) ? std::nullopt : std::optional(value);
	} else if constexpr (std::is_same_v<T, double>)
		return engine::parse_double(field);
	else
		return engine::parse_int(field);
}
// The first field of each entry is its key, a whole number or a member's name, the last one its number. Later
// entries replace earlier ones; what cannot be read is left out.
template<class Key, class Number = double>
std::map<Key, Number> parse_dictionary(const std::vector<std::string>& entries)
{
	std::map<Key, Number> result;
	for (const std::string& entry : entries) {
		const std::vector<std::string> fields = split_list_entry(entry);
		if (fields.empty()) continue;
		const std::optional<Key> key = parse_field<Key>(fields.front());
		const std::optional<Number> number = parse_field<Number>(fields.back());
		if (key && number) result[*key] = *number;
	}
	return result;
}
template<class Key, class Number = double> std::map<Key, Number> parse_dictionary(std::string_view text)
{
	return parse_dictionary<Key, Number>(split_list(text));
}
// An unknown name yields Invalid, so positions are preserved.
template<engine::NamedEnum E> std::vector<E> parse_enums(std::string_view text)
{
	std::vector<E> values;
	for (const std::string& name : split_list(text)) values.push_back(EnumHelper::parse_enum<E>(name));
	return values;
}

// Returns the number after the separator: 250 for "A:250".
int32_t extract_int(std::string_view value, std::string_view separator, int32_t default_value);
inline int32_t extract_int(std::string_view value, int32_t default_value)
{
	return extract_int(value, ":", default_value);
}

// Appends `value` unless `source` already ends with it.
std::string append(std::string source, std::string_view value, bool ignore_invalid, bool add_pipe);

} // namespace StringHelper

namespace EnumHelper {

template<engine::NamedEnum E>
std::string append_enum(std::string source, E value, bool ignore_invalid, bool add_pipe)
{
	return StringHelper::append(std::move(source), get_string(value), ignore_invalid, add_pipe);
}

} // namespace EnumHelper
} // namespace game
