// Turns a recipe into samples: the same recipe always gives the same ones. Takes about a hundredth of the
// time that the sound lasts, so long ones are left to a thread.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct SoundRecipe;

struct SoundSamples {
	static constexpr int RATE = 44100;

	int channels = 1; // with two, left and right take turns
	std::vector<std::int16_t> values;
};

SoundSamples synthesize(const SoundRecipe& recipe);

} // namespace engine
