// Queries on any collection, including one that may be null.
#pragma once

#include <algorithm>
#include <iterator>

namespace hadrix {

class CollectionExtensions {
public:
	// Takes a collection, or a pointer or std::optional that may hold one.
	template<class C> static bool is_null_or_empty(const C& collection)
	{
		if constexpr (requires { std::empty(collection); })
			return std::empty(collection);
		else
			return !collection || std::empty(*collection);
	}
	template<class C, class T> static bool contains(const C& collection, const T& value)
	{
		return std::find(std::begin(collection), std::end(collection), value) != std::end(collection);
	}
};

} // namespace hadrix
