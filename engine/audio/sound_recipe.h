// The description of a synthesized sound: layers of waveforms, and notes played with other recipes as
// instruments. Pitches and filter cutoffs are in semitones, with middle C at 60.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

// A value interpolated between keys over a layer's duration (time 0 to 1). A single key is a constant.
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
	float spread = 0; // detune in semitones between a left and a right copy
	float delay = 0;

	// The volume envelope rises for `attack` seconds, stays for `hold` and fades for `decay`. With a
	// `sustain` level it decays only to that level, stays there until the note ends, then fades for
	// `release`.
	float attack = 0.002f;
	float hold = 0;
	float decay = 0.2f;
	float sustain = 0;
	float release = 0.1f;

	float vibrato_rate = 0;
	float vibrato_depth = 0; // in semitones
	float tremolo_rate = 0;
	float tremolo_depth = 0; // from 0 to 1
	float jitter = 0;        // random pitch variation, in semitones
	// Frequency modulation, for bell, wood and glass sounds.
	float fm_ratio = 0;
	float fm_depth = 0;

	// Cutoffs of the low-pass, high-pass and band-pass filters.
	SoundSlide low;
	SoundSlide high;
	SoundSlide band;
	float resonance = 0.7f;
	SoundSlide vowel; // 0 to 4: a e i o u
	float throat = 0; // shifts the vowel's formants up by this many semitones

	// The layer plays `repeat` times, each `every` seconds later, `step` semitones higher and `fade` times as
	// loud.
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
	std::shared_ptr<const SoundRecipe> instrument; // its own pitches correspond to middle C
	std::vector<SoundNote> notes;
	float gain = 1;
	float pan = 0;
};

struct SoundRecipe {
	std::string name;
	std::vector<SoundLayer> layers;
	std::vector<SoundNotes> notes;
	float volume = 1;     // levels out the loudest 0.1 s of a sound; simply a factor of a tune
	bool is_tune = false; // It is made while it plays.
	float echo_time = 0;
	float echo_gain = 0;
	float room = 0; // amount of reverb
	// Loop period in seconds; sound past it is mixed into the start so that the loop is seamless.
	float loop_length = 0;
	// In seconds, in ascending order: where a tune that was stopped can go on, besides its start.
	std::vector<float> beginnings;

	float length() const;                          // seconds, including echo and reverb
	float dry_length(float note_length = 0) const; // until the last layer has faded
	float tail_length() const;                     // seconds that echo and reverb add to dry_length()
	float next_beginning(float position) const;    // at or after the position; 0 after the last one
};

} // namespace engine
