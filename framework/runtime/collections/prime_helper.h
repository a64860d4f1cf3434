// Table sizes that spread hash codes well.
#pragma once

#include <cstdint>

namespace hadrix {

class PrimeHelper {
public:
	static bool IsPrime(int32_t candidate);
	static int32_t GetPrime(int32_t min);        // returns a prime of at least `min`
	static int32_t ExpandPrime(int32_t oldSize); // returns a prime of about twice oldSize
};

} // namespace hadrix
