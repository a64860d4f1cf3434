// Safe ways to read, pick from and grow lists: an empty list or a bad index returns a default value.
#pragma once

#include "framework/runtime/collections/collection_extensions.h"
#include "framework/runtime/numbers/random_helper.h"

#include <string>
#include <type_traits>
#include <utility>

namespace hadrix {

class ListExtensions {
	template<class List> using Item = typename List::value_type;

	// The default of the value_or_* functions when the caller passes none: T(-1) for float, double and 32-bit
	// integers, otherwise T{}.
	template<class T> static T omitted()
	{
		constexpr bool is_counted = std::is_same_v<T, double> || std::is_same_v<T, float> ||
		                            std::is_same_v<T, int32_t> || std::is_same_v<T, uint32_t>;
		if constexpr (is_counted)
			return T(-1);
		else
			return T{};
	}
	template<class T> static bool is_absent(const T& value)
	{
		if constexpr (std::is_convertible_v<const T&, std::string_view>)
			return std::string_view(value).empty();
		else if constexpr (std::is_constructible_v<T, std::nullptr_t> && !std::is_arithmetic_v<T>)
			return value == nullptr;
		else
			return false;
	}

public:
	template<class List> static bool is_index_valid(const List& list, int64_t index)
	{
		return index >= 0 && index < int64_t(list.size());
	}

	template<class List>
	static Item<List> value_or_default(const List& list, int64_t index,
	                                   Item<List> default_value = omitted<Item<List>>())
	{
		return is_index_valid(list, index) ? Item<List>(list[size_t(index)]) : default_value;
	}
	template<class List>
	static Item<List> value_or_first(const List& list, int64_t index,
	                                 Item<List> default_value = omitted<Item<List>>())
	{
		return value_or_default(list, is_index_valid(list, index) ? index : 0, std::move(default_value));
	}
	template<class List>
	static Item<List> value_or_last(const List& list, int64_t index,
	                                Item<List> default_value = omitted<Item<List>>())
	{
		return value_or_default(list, is_index_valid(list, index) ? index : int64_t(list.size()) - 1,
		                        std::move(default_value));
	}
	// The *_struct variants default to T{} for every type, including numbers.
	template<class List>
	static Item<List> value_or_default_struct(const List& list, int64_t index, Item<List> default_value = {})
	{
		return value_or_default(list, index, std::move(default_value));
	}
	template<class List>
	static Item<List> value_or_first_struct(const List& list, int64_t index, Item<List> default_value = {})
	{
		return value_or_first(list, index, std::move(default_value));
	}
	template<class List>
	static Item<List> value_or_last_struct(const List& list, int64_t index, Item<List> default_value = {})
	{
		return value_or_last(list, index, std::move(default_value));
	}
	template<class List> static Item<List> clamped_value_or_default(const List& list, int64_t index)
	{
		return value_or_default_clamped(list, index, {});
	}
	template<class List>
	static Item<List> value_or_default_clamped(const List& list, int64_t index,
	                                           Item<List> default_value = omitted<Item<List>>())
	{
		return index < 0 ? value_or_first(list, index, std::move(default_value))
		                 : value_or_last(list, index, std::move(default_value));
	}
	template<class List> static Item<List> first(const List& list) { return value_or_default(list, 0, {}); }
	template<class List> static Item<List> last(const List& list) { return value_or_last(list, -1, {}); }

	// Removes and returns the item at the index, or the last item if the index is invalid.
	template<class List> static Item<List> pop(List& list, int64_t index = -1)
	{
		if (list.empty()) return {};
		const auto at = list.begin() + (is_index_valid(list, index) ? index : int64_t(list.size()) - 1);
		Item<List> taken = std::move(*at);
		list.erase(at);
		return taken;
	}

	template<class List>
	static int32_t get_random_index(const List& list, std::string_view system_identifier = {})
	{
		return list.empty() ? -1 : RandomHelper::random(0, int32_t(list.size()), system_identifier);
	}
	template<class List> static Item<List> get_random_entry(const List& list)
	{
		return value_or_default(list, get_random_index(list), {});
	}
	template<class List> static void shuffle(List& list, std::string_view system_identifier = {})
	{
		for (int32_t n = int32_t(list.size()); n > 1; --n)
			std::swap(list[size_t(RandomHelper::random(0, n, system_identifier))], list[size_t(n) - 1]);
	}

	// Appends the value unless the list contains it; returns whether it was added. Empty strings and null
	// values are refused unless is_null_allowed is set.
	template<class List>
	static bool add_unique(List& list, const Item<List>& value, bool is_null_allowed = false)
	{
		if ((!is_null_allowed && is_absent(value)) || CollectionExtensions::contains(list, value))
			return false;
		list.push_back(value);
		return true;
	}
	// Writes a copy of `array` with the value appended to `result`. Leaves `result` unchanged if nothing is
	// added.
	template<class List>
	static bool add_unique(const List& array, const Item<List>& value, List& result,
	                       bool is_null_allowed = false)
	{
		List grown = array;
		if (!add_unique(grown, value, is_null_allowed)) return false;
		result = std::move(grown);
		return true;
	}
	// Adds each value in turn. Stops and returns false at the first refused one; earlier ones stay added.
	template<class List> static bool add_unique(List& list, const List& values, bool is_null_allowed = false)
	{
		return std::all_of(values.begin(), values.end(),
		                   [&](const Item<List>& value) { return add_unique(list, value, is_null_allowed); });
	}
	template<class List> static bool add_unique_enum(List& list, const Item<List>& value)
	{
		return add_unique(list, value);
	}
};

} // namespace hadrix
