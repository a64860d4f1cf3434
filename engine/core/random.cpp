#include "engine/core/random.h"

#include <bit>
#include <cmath>
#include <stdexcept>
#include <sys/random.h>

namespace engine {

// The counter keeps the generator from getting stuck, whatever the other three words are.
uint32_t Random::next()
{
	auto& [a, b, c, count] = m_state;
	const uint32_t drawn = a + b + count++;
	a = b ^ (b >> 9);
	b = c + (c << 3);
	c = std::rotl(c, 21) + drawn;
	return drawn;
}

void Random::set_seed(uint32_t seed)
{
	m_state = {0, seed, 0, 1};
	for (int i = 0; i < 12; ++i) next();
}

int32_t Random::range(int32_t min, int32_t max)
{
	if (max <= min) return min;
	const uint64_t width = uint32_t(max) - uint32_t(min);
	return int32_t(uint32_t(min) + uint32_t(width * next() >> 32));
}

float Random::range(float min, float max) { return std::lerp(min, max, fraction()); }
float Random::fraction() { return float(next() >> 8) / float((1 << 24) - 1); }

double Random::next_double()
{
	const uint64_t high = next() >> 5, low = next() >> 6;
	return double(high << 26 | low) / double(1ull << 53);
}

Random& Random::global()
{
	static Random random = [] {
		State state;
		if (getrandom(state.data(), sizeof state, 0) != ssize_t(sizeof state))
			throw std::runtime_error("no secure random source");
		Random seeded(0);
		seeded.set_state(state);
		return seeded;
	}();
	return random;
}

} // namespace engine
