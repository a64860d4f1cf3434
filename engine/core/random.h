// Seedable random numbers, with one generator shared by the process.
#pragma once

#include <array>
#include <cstdint>

namespace engine {

// A uniform generator. Save and restore state() to draw a separate, reproducible sequence.
class Random {
public:
	using State = std::array<uint32_t, 4>;

	explicit Random(uint32_t seed) { set_seed(seed); }
	void set_seed(uint32_t seed);
	const State& state() const { return m_state; }
	void set_state(const State& state) { m_state = state; }

	uint32_t next();
	int32_t range(int32_t min, int32_t max); // max is exclusive; returns min if max <= min
	float range(float min, float max);       // both bounds inclusive
	float fraction();                        // in [0, 1]
	double next_double();                    // in [0, 1)

	// Seeded once from the secure source, or by a test before the first draw.
	static Random& global();

private:
	State m_state{};
};

} // namespace engine
