// Renders recipes to samples, deterministically. That takes about 1% of the sound's duration, so long sounds
// are rendered on a background thread.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

struct SoundRecipe;

struct SoundSamples {
	static constexpr int RATE = 44100;

	int channels = 1; // stereo samples are interleaved, left first
	std::vector<std::int16_t> values;
};

SoundSamples synthesize(const SoundRecipe& recipe); // the whole sound

// Renders a tune piece by piece and without end: after its last bar it begins again, and what still sounds
// rings on over the first. So a tune of minutes needs no memory to speak of and can be heard at once.
class TuneSynthesizer {
public:
	static constexpr int PIECE = 22016; // samples of each side in a piece: half a second

	// From a later position, in seconds, it begins with the notes that start there.
	explicit TuneSynthesizer(std::shared_ptr<const SoundRecipe> tune, float position = 0);
	~TuneSynthesizer();
	SoundSamples next_piece(); // The first one takes longer.

private:
	struct State;
	std::shared_ptr<const SoundRecipe> m_tune;
	float m_position;
	std::unique_ptr<State> m_state; // null before the first piece
};

} // namespace engine
