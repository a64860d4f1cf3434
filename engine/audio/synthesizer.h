// Renders a recipe to samples, deterministically. Takes about 1% of the sound's duration, so render long
// sounds on a background thread.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct SoundRecipe;

struct SoundSamples {
	static constexpr int RATE = 44100;

	int channels = 1; // stereo samples are interleaved, left first
	std::vector<std::int16_t> values;
};

SoundSamples synthesize(const SoundRecipe& recipe);

} // namespace engine
