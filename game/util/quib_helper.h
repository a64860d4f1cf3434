// Small utilities for lists, numbers and vectors.
#pragma once

#include "engine/values/math.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace game::QuibHelper {

inline constexpr engine::Vec3 VECTOR_INVALID{-999, -999, -999}; // no position

template<class List> bool is_null_empty(const List& list) { return std::empty(list); }
template<class List> bool is_any_null(const List& list)
{
	return std::ranges::any_of(list, [](const auto& item) { return !item; });
}
template<class List> bool is_any_non_null(const List& list)
{
	return std::ranges::any_of(list, [](const auto& item) { return bool(item); });
}
template<class List> auto first_non_null(const List& list)
{
	const auto at = std::ranges::find_if(list, [](const auto& item) { return bool(item); });
	return at != std::end(list) ? *at : std::ranges::range_value_t<List>();
}
template<class T, class... A> bool is_any_equal(const T& source, const A&... others)
{
	return (... || (source == others));
}

inline int32_t get_min(std::span<const int32_t> list) { return list.empty() ? 0 : std::ranges::min(list); }
inline int32_t get_max(std::span<const int32_t> list) { return list.empty() ? 0 : std::ranges::max(list); }
inline int32_t mod(int32_t a, int32_t b) // in [0, b) for a positive b
{
	if (b == 0) return a;
	const int64_t remainder = int64_t(a) % b;
	return int32_t(remainder < 0 ? remainder + b : remainder);
}
inline engine::Vec3 floor(engine::Vec3 v) { return {std::floor(v.x), std::floor(v.y), std::floor(v.z)}; }
inline engine::Vec3 round(engine::Vec3 v) // halves to the even neighbour
{
	return {std::nearbyint(v.x), std::nearbyint(v.y), std::nearbyint(v.z)};
}

// Returns the entries of a map of loose values as texts, without the one of an empty key.
template<class Map> std::map<std::string, std::string> covert_to_string(const Map& source)
{
	std::map<std::string, std::string> texts;
	for (const auto& [key, value] : source)
		if (!key.empty()) texts.emplace(key, value.text());
	return texts;
}

// contains() and remove() for lists of pairs look for an equal key and value.
template<class K, class V>
bool contains(const std::vector<std::pair<K, V>>& list, const std::type_identity_t<K>& key,
              const std::type_identity_t<V>& value)
{
	return std::ranges::find(list, std::pair<K, V>(key, value)) != list.end();
}
template<class K, class V>
void remove(std::vector<std::pair<K, V>>& list, const std::type_identity_t<K>& key,
            const std::type_identity_t<V>& value)
{
	std::erase(list, std::pair<K, V>(key, value));
}

// Calls every non-null action. The list is copied, so actions may modify the original.
template<class Function, class T> void exec(std::vector<Function> actions, const T& object)
{
	for (const Function& action : actions)
		if (action) action(object);
}

} // namespace game::QuibHelper
