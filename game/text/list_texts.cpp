/*
 * Cuts separated texts into trimmed entries and reads numbers from them. The typed parsers share
 * parse_all(), which builds on split_list(). append() goes the other way and joins a value to a
 * text.
 */
#include "game/text/list_texts.h"

#include "engine/values/utf8.h"
#include "game/enums/rarity.h"

namespace game::StringHelper {

std::vector<std::string> split_list(std::string_view text, std::string_view separator)
{
	std::vector<std::string> entries;
	while (!text.empty()) {
		// An empty separator makes the whole text one entry; find() would return 0 for it and the
		// loop would never advance.
		const size_t end = separator.empty() ? text.npos : text.find(separator);
		// The test comes before the trimming, so a blank entry stays as an empty one: "3|| |5"
		// gives "3", "" and "5".
		if (end != 0) entries.emplace_back(engine::trimmed(text.substr(0, end)));
		text = end == text.npos ? std::string_view() : text.substr(end + separator.size());
	}
	return entries;
}

std::vector<std::string> split_list_entry(std::string_view entry)
{
	std::vector<std::string> fields = split_list(entry, ",");
	// Removes the fields that held only blanks, which split_list() keeps as empty texts.
	std::erase(fields, "");
	return fields;
}

template<class T, class Parse>
static std::vector<T> parse_all(std::string_view text, std::string_view separator, Parse parse)
{
	std::vector<T> numbers;
	for (const std::string& entry : split_list(text, separator))
		if (const std::optional<T> number = parse(entry)) numbers.push_back(*number);
	return numbers;
}

std::vector<int32_t> parse_ints(std::string_view text, std::string_view separator)
{
	return parse_all<int32_t>(text, separator, engine::parse_int);
}

std::vector<float> parse_floats(std::string_view text, std::string_view separator)
{
	return parse_all<float>(text, separator, engine::parse_float);
}

std::vector<double> parse_doubles(std::string_view text, std::string_view separator)
{
	return parse_all<double>(text, separator, engine::parse_double);
}

std::map<Rarity, double> parse_by_rarity(std::string_view text)
{
	static constexpr Rarity RARITIES[] = {Rarity::Common,    Rarity::Uncommon, Rarity::Rare,  Rarity::Epic,
	                                      Rarity::Legendary, Rarity::Mythic,   Rarity::Global};
	const std::vector<double> numbers = parse_doubles(text);
	std::map<Rarity, double> result;
	// Rarities without a number are absent from the map, not zero: "1|2" fills Common and Uncommon
	// only. Numbers beyond Global are ignored.
	for (size_t i = 0; i < std::min(numbers.size(), std::size(RARITIES)); ++i)
		result[RARITIES[i]] = numbers[i];
	return result;
}

int32_t extract_int(std::string_view value, std::string_view separator, int32_t default_value)
{
	if (value.empty()) return default_value;
	// Without a separator, the text is tried whole and then without its first character, so both
	// "250" and "A250" give 250.
	if (separator.empty()) {
		if (const std::optional<int32_t> whole = engine::parse_int(value)) return *whole;
		engine::next_character(value);
		return engine::parse_int(value).value_or(default_value);
	}
	const size_t place = value.find(separator);
	if (place == value.npos) return default_value;
	return engine::parse_int(value.substr(place + separator.size())).value_or(default_value);
}

std::string append(std::string source, std::string_view value, bool ignore_invalid, bool add_pipe)
{
	// An empty source returns the value as it is, without a pipe and before the check for Invalid.
	if (source.empty()) return std::string(value);
	if (value.empty() || (ignore_invalid && value == EnumHelper::INVALID) || source.ends_with(value))
		return source;
	if (add_pipe) source += '|';
	return source += value;
}

} // namespace game::StringHelper
