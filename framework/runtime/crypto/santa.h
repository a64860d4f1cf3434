// Obfuscates numbers and strings in memory.
#pragma once

#include <array>
#include <cstdint>
#include <string>

namespace hadrix {

// A wrapped value can be unwrapped only in the same run, and only until the next init().
class Santa {
public:
	static void init();
	static int32_t wrap(int32_t value_in);
	static int32_t unwrap(int32_t value_in);
	static std::string wrap(std::string value_in); // preserves the length
	static std::string unwrap(std::string value_in) { return wrap(std::move(value_in)); }

private:
	struct Key {
		std::array<uint8_t, 256> paper; // a random permutation of all byte values
		size_t mark;                    // 0 to 199: where in `paper` the integer mask is read
		Key();
		uint32_t mask() const;
	};
	static Key& key();
};

} // namespace hadrix
