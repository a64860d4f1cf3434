// Searching and filtering lists. A failed search returns a default value and never throws.
#pragma once

#include "engine/values/value.h"
#include "framework/runtime/collections/list_extensions.h"
#include "game/util/sortable.h"

#include <algorithm>
#include <deque>
#include <iterator>
#include <map>
#include <ranges>
#include <stdexcept>
#include <typeinfo>

namespace game::CollectionHelper {

template<class List> using Item = std::ranges::range_value_t<List>;
template<class Test, class List>
concept TestOf = std::predicate<Test, const Item<List>&>;

template<class List> Item<List> find(const List& list, TestOf<List> auto test)
{
	const auto at = std::ranges::find_if(list, test);
	return at != std::end(list) ? *at : Item<List>();
}
template<class List> std::vector<Item<List>> find_all(const List& list, TestOf<List> auto test)
{
	std::vector<Item<List>> found;
	std::ranges::copy_if(list, std::back_inserter(found), test);
	return found;
}
// Returns the items whose class is T or derives from it.
template<class T, class Base>
std::vector<std::shared_ptr<T>> find_all(const std::vector<std::shared_ptr<Base>>& list)
{
	std::vector<std::shared_ptr<T>> found;
	for (const auto& item : list)
		if (auto narrower = std::dynamic_pointer_cast<T>(item)) found.push_back(std::move(narrower));
	return found;
}
template<class T, class Base> std::vector<engine::Ref<T>> find_all(const std::vector<engine::Ref<Base>>& list)
{
	std::vector<engine::Ref<T>> found;
	for (const auto& item : list)
		if (T* narrower = dynamic_cast<T*>(item.get())) found.push_back(narrower);
	return found;
}
template<class List> int32_t index_of(const List& list, TestOf<List> auto test)
{
	const auto at = std::ranges::find_if(list, test);
	return at != std::end(list) ? int32_t(at - std::begin(list)) : -1;
}
template<class List> int32_t index_of(const List& list, const Item<List>& target)
{
	return index_of(list, [&](const Item<List>& item) { return item == target; });
}
template<class List> bool contains(const List& list, const Item<List>& item)
{
	return std::ranges::find(list, item) != std::end(list);
}
// For lists of pointers: whether the first item that passes the test is not null.
template<class List> bool contains_match(const List& list, TestOf<List> auto test)
{
	return bool(find(list, test));
}
template<class List> int32_t count_non_null(const List& list)
{
	return int32_t(std::ranges::count_if(list, [](const auto& item) { return bool(item); }));
}
template<class List> bool contains_null(const List& list) { return count_non_null(list) < std::ssize(list); }

// Sets the result to the list followed by the items, cast to the list's class; leaves it as it was without
// items. Throws std::bad_cast for an item of another class.
template<class T, class U>
void add_range(const std::vector<std::shared_ptr<T>>& list, const std::vector<std::shared_ptr<U>>& items,
               std::vector<std::shared_ptr<T>>& result)
{
	if (items.empty()) return;
	std::vector<std::shared_ptr<T>> joined = list;
	for (const auto& item : items) {
		joined.push_back(std::dynamic_pointer_cast<T>(item));
		if (item && !joined.back()) throw std::bad_cast();
	}
	result = std::move(joined);
}

// These copy `list` to `result` without the removed items. An empty list leaves `result` unchanged. `result`
// may be `list` itself.
template<class T>
void remove(const std::vector<T>& list, const std::type_identity_t<T>& target, std::vector<T>& result)
{
	if (list.empty()) return;
	std::vector<T> kept = list;
	if (const auto at = std::ranges::find(kept, target); at != kept.end()) kept.erase(at);
	result = std::move(kept);
}
template<class T>
void remove_all(const std::vector<T>& list, TestOf<std::vector<T>> auto test, std::vector<T>& result)
{
	if (!list.empty()) result = find_all(list, [&](const T& item) { return !test(item); });
}
template<class T>
void remove_all(const std::vector<T>& list, const std::vector<std::type_identity_t<T>>& targets,
                std::vector<T>& result)
{
	if (!targets.empty()) remove_all(list, [&](const T& item) { return contains(targets, item); }, result);
}
template<class T> void remove_all_null(const std::vector<T>& list, std::vector<T>& result)
{
	remove_all(list, [](const T& item) { return !item; }, result);
}

template<class T>
bool enqueue_unique(std::deque<T>& queue, const std::type_identity_t<T>& item, bool is_null_allowed = false)
{
	return hadrix::ListExtensions::add_unique(queue, item, is_null_allowed);
}
template<class T> T dequeue(std::deque<T>& queue)
{
	if (queue.empty()) return {};
	T first = std::move(queue.front());
	queue.pop_front();
	return first;
}

// Returns false if two items are equal, are both null, or have the same unique id.
template<class T> bool is_list_unique(const std::vector<T>& list)
{
	const auto is_same = [](const T& a, const T& b) {
		if (a == b) return true;
		if (!a || !b) return false;
		const auto* first = dynamic_cast<const IUnique*>(&*a);
		const auto* second = dynamic_cast<const IUnique*>(&*b);
		return first && second && first->UniqueID() == second->UniqueID();
	};
	for (auto at = list.begin(); at != list.end(); ++at)
		if (std::any_of(std::next(at), list.end(), [&](const T& other) { return is_same(*at, other); }))
			return false;
	return true;
}

template<class K, class V> std::map<V, K> transpose(const std::map<K, V>& map)
{
	std::map<V, K> result;
	for (const auto& [key, value] : map)
		if (!result.try_emplace(value, key).second) throw std::invalid_argument("transpose: a value twice");
	return result;
}
// Returns a copy of the value under the key, or the default if the map has none.
template<class K, class V> V value_or_default(const std::map<K, V>& map, const K& key, V default_value = {})
{
	const auto entry = map.find(key);
	return entry != map.end() ? entry->second : default_value;
}

template<class Map, class Keys> bool contains_all_keys(const Map& map, const Keys& keys)
{
	return std::ranges::all_of(keys, [&](const auto& key) { return map.contains(key); });
}
// Sets the value to the entry when that holds a T, else to null. Returns whether it is not null.
template<class T> bool try_get_object(const engine::ValueMap& map, std::string_view key, const T*& value)
{
	const engine::Value* const entry = map.find(key);
	value = entry ? entry->get_if<T>() : nullptr;
	return value != nullptr;
}
// Returns "{key=value,key=value}".
template<class Map> std::string to_debug_string(const Map& map)
{
	std::string text;
	for (const auto& [key, value] : map)
		text += (text.empty() ? "" : ",") + engine::Value(key).text() + "=" + engine::Value(value).text();
	return "{" + text + "}";
}

} // namespace game::CollectionHelper
