// Wraps numbers and texts so that memory does not show them plainly.
#pragma once

#include <array>
#include <cstdint>
#include <string>

namespace hadrix {

// Only this run can unwrap what it wrapped, and only until the next init().
class Santa {
public:
	static void init();
	static int32_t wrap(int32_t value_in);
	static int32_t unwrap(int32_t value_in);
	static std::string wrap(std::string value_in); // of the same length
	static std::string unwrap(std::string value_in) { return wrap(std::move(value_in)); }

private:
	struct Workshop {
		std::array<uint8_t, 256> paper; // each byte once, shuffled
		size_t mark;
		Workshop();
		uint32_t mask() const;
	};
	static Workshop& workshop();
};

} // namespace hadrix
