// Table sizes that spread hash codes well.
#pragma once

#include <cstdint>

namespace hadrix {

class PrimeHelper {
public:
	static bool IsPrime(int32_t candidate);
	static int32_t GetPrime(int32_t min);        // not below it
	static int32_t ExpandPrime(int32_t oldSize); // for about twice as many
};

} // namespace hadrix
