#include "framework/runtime/collections/enum_extensions.h"

#include <algorithm>

namespace hadrix {

int32_t EnumExtensions::get_next(const engine::EnumTable& table, int32_t value, bool allow_cycling)
{
	auto members = table.members;
	std::ranges::stable_partition(members, [](const auto& member) { return member.value >= 0; });
	const auto found = std::ranges::find(members, value, &engine::EnumTable::Member::value);
	if (found == members.end()) return members.front().value;
	if (found + 1 != members.end()) return (found + 1)->value;
	return allow_cycling ? members.front().value : value;
}

std::string EnumExtensions::to_formatted_string(const engine::EnumTable& table, int32_t value)
{
	const auto is_lower = [](char c) { return c >= 'a' && c <= 'z'; };
	const auto is_upper = [](char c) { return c >= 'A' && c <= 'Z'; };
	const std::string_view name = table.name_of(value);
	std::string text;
	char before = '_';
	for (const char c : name.empty() ? std::to_string(value) : std::string(name)) {
		const bool starts_word = before == '_' || (is_upper(c) && is_lower(before));
		before = c;
		if (c == '_') continue;
		if (starts_word && !text.empty()) text += ' ';
		text += starts_word && is_lower(c) ? char(c - 'a' + 'A') : c;
	}
	return text;
}

} // namespace hadrix
