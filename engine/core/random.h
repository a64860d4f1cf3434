// Chance: one generator for the whole process that can be seeded, read and restored.
#pragma once

#include <array>
#include <cstdint>

namespace engine {

// Uniform draws. Its whole state can be read and replaced, so that a stream of its own can be drawn from it.
class Random {
public:
	using State = std::array<uint32_t, 4>;

	explicit Random(uint32_t seed) { set_seed(seed); }
	void set_seed(uint32_t seed);
	const State& state() const { return m_state; }
	void set_state(const State& state) { m_state = state; }

	uint32_t next();
	int32_t range(int32_t min, int32_t max); // excludes max; min when max is not above it
	float range(float min, float max);       // both ends possible
	float fraction();                        // 0 to 1, both ends possible
	double next_double();                    // excludes 1

	// Seeded once from the secure source, or by a test before the first draw.
	static Random& global();

private:
	State m_state{};
};

} // namespace engine
