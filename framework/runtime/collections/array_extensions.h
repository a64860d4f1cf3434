// Arrays of several dimensions.
#pragma once

#include <cstdint>
#include <iterator>
#include <span>

namespace hadrix {

class ArrayExtensions {
public:
	// Checks one index per dimension against nested arrays or lists.
	template<class Array>
	static bool is_index_valid_multi_dimensional(const Array& array, std::span<const int32_t> indexes)
	{
		if constexpr (requires { std::size(array); }) {
			const bool is_valid =
			    !indexes.empty() && indexes[0] >= 0 && size_t(indexes[0]) < std::size(array);
			return is_valid &&
			       is_index_valid_multi_dimensional(array[size_t(indexes[0])], indexes.subspan(1));
		} else {
			return indexes.empty();
		}
	}
};

} // namespace hadrix
