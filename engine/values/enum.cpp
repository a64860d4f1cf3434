#include "engine/values/enum.h"

#include "engine/values/utf8.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace engine {

std::string_view next_entry(std::string_view& list)
{
	const size_t comma = list.find(',');
	const std::string_view entry = trimmed(list.substr(0, comma));
	list = comma == list.npos ? std::string_view{} : list.substr(comma + 1);
	return entry;
}

EnumTable::EnumTable(const char* enum_name, std::string_view body) : name(enum_name)
{
	int32_t value = 0;
	while (!body.empty()) {
		const std::string_view entry = next_entry(body);
		if (entry.empty()) continue;
		const size_t equals = entry.find('=');
		if (equals != entry.npos) {
			const std::string_view number = trimmed(entry.substr(equals + 1));
			if (std::from_chars(number.begin(), number.end(), value).ptr != number.end())
				throw std::logic_error(name + ": no plain number in " + std::string(entry));
		}
		members.push_back({std::string(trimmed(entry.substr(0, equals))), value});
		++value;
	}
	std::ranges::stable_sort(members, {}, &Member::value);
}

EnumTable::~EnumTable() = default;

std::string_view EnumTable::name_of(int32_t value) const
{
	const auto at = std::ranges::lower_bound(members, value, {}, &Member::value);
	return at != members.end() && at->value == value ? std::string_view(at->name) : std::string_view{};
}

const EnumTable::Member* EnumTable::find(std::string_view member_name) const
{
	const auto at = std::ranges::find(members, member_name, &Member::name);
	return at != members.end() ? &*at : nullptr;
}

} // namespace engine
