// Hashes and compares the members of an enumeration by their numbers, for unordered maps.
#pragma once

#include <cstddef>
#include <cstdint>

namespace hadrix {

template<class T> struct EnumEqualityComparer {
	static bool Equals(T lhs, T rhs) { return int32_t(lhs) == int32_t(rhs); }
	static int32_t GetHashCode(T enum_value) { return int32_t(enum_value); }

	bool operator()(T lhs, T rhs) const { return Equals(lhs, rhs); }
	size_t operator()(T enum_value) const { return size_t(GetHashCode(enum_value)); }
};

} // namespace hadrix
