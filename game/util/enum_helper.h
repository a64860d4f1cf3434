// Conversions for the game's enums. In all of them Invalid (-1) means no value.
#pragma once

#include "engine/system/languages.h"
#include "engine/values/enum.h"
#include "game/text/text_search.h"

#include <algorithm>
#include <map>
#include <span>

namespace game::EnumHelper {

inline constexpr const char* INVALID = "Invalid";

template<engine::NamedEnum E> bool is_invalid(E value) { return int32_t(value) == -1; }
template<engine::NamedEnum E> std::string get_string(E value) // "Invalid" for an undeclared value
{
	return engine::is_declared(value) ? std::string(engine::name_of(value)) : INVALID;
}
template<engine::NamedEnum E> E parse_enum(std::string_view name) // case-sensitive; Invalid if unknown
{
	return engine::parse_enum(name, E(-1));
}
// The first of the texts that names a member.
template<engine::NamedEnum E> E get_enum(std::span<const std::string> names)
{
	for (const std::string& name : names)
		if (const E value = parse_enum<E>(name); !is_invalid(value)) return value;
	return E(-1);
}

// Returns `save_key_base` with "{0}" replaced by the value's name. Cached in `keys`.
template<engine::NamedEnum E>
const std::string& get_save_key(std::map<E, std::string>& keys, E key, std::string_view save_key_base)
{
	std::string& text = keys[key];
	if (text.empty()) text = StringHelper::replace(std::string(save_key_base), "{0}", get_string(key));
	return text;
}

template<class List> using Item = std::remove_cvref_t<decltype(*std::begin(std::declval<List&>()))>;

template<class List> Item<List> value_or_default_enum(const List& source, int64_t index)
{
	const bool is_valid = index >= 0 && index < int64_t(std::size(source));
	return is_valid ? source[size_t(index)] : Item<List>(-1);
}
template<class List> Item<List> first_enum(const List& source) { return value_or_default_enum(source, 0); }
template<class List> Item<List> last_enum(const List& source)
{
	return value_or_default_enum(source, int64_t(std::size(source)) - 1);
}

template<class List> bool contains_enum(const List& list, Item<List> value)
{
	return std::ranges::find(list, value) != std::end(list);
}
template<engine::NamedEnum E> E max_enum(E a, E b) { return a > b ? a : b; }
template<engine::NamedEnum E> E min_enum(E a, E b) { return a <= b ? a : b; }

// Gives every member that has no entry the pad value.
template<engine::NamedEnum E, class V> void pad_missing_enums(std::map<E, V>& map, const V& pad_value)
{
	for (const auto& member : engine::members_of<E>()) map.try_emplace(E(member.value), pad_value);
}

template<engine::NamedEnum E> std::map<E, std::string> to_lower(std::map<E, std::string> names)
{
	for (auto& [value, name] : names) name = engine::to_lower(name);
	return names;
}

} // namespace game::EnumHelper
