// Enums that convert to and from their member names, for saves and authored data.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// Removes and returns the first entry of a comma-separated list.
std::string_view next_entry(std::string_view& list);

// ENUM(Rarity, Invalid = -1, Common = 1, Uncommon) declares a plain enumeration.
// Values are plain numbers. Inside a class write CLASS_ENUM.
class EnumTable {
public:
	struct Member {
		std::string name;
		int32_t value;
	};
	EnumTable(const char* name, std::string_view body);
	~EnumTable();
	std::string_view name_of(int32_t value) const;   // empty for an unknown value
	const Member* find(std::string_view name) const; // case-sensitive; null if not found
	const std::string name;
	std::vector<Member> members; // sorted by value
};
#define ENUM(Name, ...) ENGINE_ENUM(inline, Name, __VA_ARGS__)
#define CLASS_ENUM(Name, ...) ENGINE_ENUM(friend, Name, __VA_ARGS__)
#define ENGINE_ENUM(linkage, Name, ...)                              \
	enum class Name : int32_t { __VA_ARGS__ };                       \
	linkage const ::engine::EnumTable& enum_table(Name)              \
	{                                                                \
		static const ::engine::EnumTable table{#Name, #__VA_ARGS__}; \
		return table;                                                \
	}
template<class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { enum_table(e); };
template<NamedEnum E> std::string_view name_of(E value) { return enum_table(value).name_of(int32_t(value)); }
template<NamedEnum E> bool is_declared(E value) { return !name_of(value).empty(); }
template<NamedEnum E> const std::vector<EnumTable::Member>& members_of() { return enum_table(E{}).members; }
template<NamedEnum E> E parse_enum(std::string_view name, E otherwise)
{
	const auto* member = enum_table(otherwise).find(name);
	return member ? E(member->value) : otherwise;
}

} // namespace engine
