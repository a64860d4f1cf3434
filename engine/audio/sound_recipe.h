// What a sound is made of: layers of waves that start together or one after another, and notes played by
// other recipes. Pitches are counted in semitones, middle C is 60, and so are the edges of filters.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

// A value that moves through its keys over the life of a layer, from 0 to 1. One key is a constant.
struct SoundSlide {
	struct Key {
		float time = 0;
		float value = 0;
	};
	std::vector<Key> keys;

	bool empty() const { return keys.empty(); }
	float at(float time) const;
};

enum class SoundWave { Sine, Triangle, Square, Saw, Noise };

struct SoundLayer {
	SoundWave wave = SoundWave::Sine;
	SoundSlide pitch{{{0, 60}}};
	float gain = 1;
	float pan = 0;    // -1 is left, 1 is right
	float spread = 0; // semitones between two copies, one on each side
	float delay = 0;

	// Loudness rises for `attack` seconds, rests for `hold` and fades for `decay`. With a `sustain` it fades
	// to that level only, stays there for the length of the note, then fades for `release`.
	float attack = 0.002f;
	float hold = 0;
	float decay = 0.2f;
	float sustain = 0;
	float release = 0.1f;

	float vibrato_rate = 0, vibrato_depth = 0; // depth in semitones
	float tremolo_rate = 0, tremolo_depth = 0; // depth from 0 to 1
	float jitter = 0;                          // semitones by which the pitch trembles at random
	float fm_ratio = 0, fm_depth = 0;          // a second sine that bends this one: bells, wood, glass

	SoundSlide low, high, band; // edges of the filters
	float resonance = 0.7f;
	SoundSlide vowel; // 0 to 4: a e i o u
	float throat = 0; // semitones by which a vowel is that of a smaller throat

	// Played so often, each `every` seconds later, `step` semitones higher and `fade` times as loud.
	int repeat = 1;
	float every = 0.1f;
	float step = 0;
	float fade = 1;
};

struct SoundNote {
	float start = 0;
	float length = 0;
	float pitch = 60;
	float gain = 1;
};

struct SoundRecipe;

struct SoundNotes {
	std::shared_ptr<const SoundRecipe> instrument; // as written it plays middle C
	std::vector<SoundNote> notes;
	float gain = 1;
	float pan = 0;
};

struct SoundRecipe {
	std::string name;
	std::vector<SoundLayer> layers;
	std::vector<SoundNotes> notes;
	float volume = 1;
	float echo_time = 0, echo_gain = 0;
	float room = 0; // how much of the room is heard
	float loop_length =
	    0; // what rings on after this is heard at the beginning again, so that the loop has no seam

	float length() const;                          // seconds, with all that rings on
	float dry_length(float note_length = 0) const; // until the last layer has faded
	float tail_length() const;                     // what echo and room add to that
};

} // namespace engine
