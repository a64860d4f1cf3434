#include "engine/audio/audio_clip.h"
#include "engine/audio/sound_library.h"
#include "engine/audio/sound_recipe.h"
#include "engine/audio/synthesizer.h"
#include "engine/content/mistakes.h"
#include "tests/engine/audio/wav_file.h"

#include <algorithm>
#include <cmath>
#include <doctest/doctest.h>
#include <numeric>

using namespace engine;

// Measurements of a sound's left channel. Its samples range from -1 to 1.
struct Measured {
	float peak = 0;                               // the largest sample
	float loudest = 0;                            // root mean square of the loudest fiftieth of a second
	float average = 0;                            // root mean square of the whole sound
	float lowest_pitch = 1e9f, highest_pitch = 0; // in zero crossings per second; quiet parts do not count
	float offset = 0;                             // the mean of all samples, without its sign
	float largest_step = 0;                       // between two neighbouring samples
	float loop_step = 0;                          // between the last sample and the first
};

static Measured measure(const SoundSamples& sound)
{
	constexpr size_t WINDOW = SoundSamples::RATE / 50;
	std::vector<float> left;
	for (size_t i = 0; i < sound.values.size(); i += size_t(sound.channels))
		left.push_back(sound.values[i] / 32768.0f);
	Measured result;
	std::vector<std::pair<float, float>> windows; // loudness and pitch
	double all = 0, sum = 0;
	int crossings = 0;
	for (size_t i = 0; i < left.size(); ++i) {
		const float before = i ? left[i - 1] : left[0];
		result.peak = std::max(result.peak, std::abs(left[i]));
		result.largest_step = std::max(result.largest_step, std::abs(left[i] - before));
		crossings += before < 0 && left[i] >= 0;
		sum += left[i] * left[i];
		if ((i + 1) % WINDOW && i + 1 < left.size()) continue;
		windows.emplace_back(std::sqrt(sum / WINDOW), crossings * 50);
		all += sum;
		sum = crossings = 0;
	}
	result.offset = std::abs(std::accumulate(left.begin(), left.end(), 0.0f)) / float(left.size());
	result.loop_step = std::abs(left.front() - left.back());
	result.average = float(std::sqrt(all / double(left.size())));
	for (const auto& window : windows) result.loudest = std::max(result.loudest, window.first);
	for (const auto& [loudness, pitch] : windows) {
		if (loudness < result.loudest / 10) continue;
		result.lowest_pitch = std::min(result.lowest_pitch, pitch);
		result.highest_pitch = std::max(result.highest_pitch, pitch);
	}
	return result;
}

static size_t count_layers(const SoundRecipe& recipe)
{
	size_t count = recipe.layers.size();
	for (const SoundNotes& part : recipe.notes) count += count_layers(*part.instrument);
	return count;
}

// Returns one full loop of the tune. It starts two seconds into the tune, so that the samples include the
// point where the tune starts again.
static SoundSamples play_one_loop(const std::shared_ptr<const AudioClip>& tune)
{
	TuneSynthesizer synthesizer({tune, &tune->recipe()});
	for (int i = 0; i < 4; ++i) synthesizer.next_piece();
	const size_t length = size_t(std::lround(tune->length() * SoundSamples::RATE)) * 2;
	SoundSamples sound;
	while (sound.values.size() < length) {
		const SoundSamples piece = synthesizer.next_piece();
		sound.channels = piece.channels;
		sound.values.insert(sound.values.end(), piece.values.begin(), piece.values.end());
	}
	sound.values.resize(length);
	return sound;
}

static void check_sounds(bool is_music)
{
	const SoundLibrary& library = SoundLibrary::current();
	CHECK(content_mistakes().empty());
	CHECK(library.clips().size() > 200);
	for (const auto& [name, clip] : library.clips()) {
		if (name.starts_with("Music") != is_music) continue;
		CAPTURE(name);
		CHECK(clip->recipe().is_tune == is_music);
		const SoundSamples sound = is_music ? play_one_loop(clip) : synthesize(clip->recipe());
		write_wav(name, sound);
		CHECK(sound.values.size() / size_t(sound.channels) ==
		      size_t(std::lround(clip->length() * SoundSamples::RATE)));
		const Measured measured = measure(sound);
		CHECK(measured.peak < 0.96f);
		CHECK(measured.loudest > 0.02f);
		CHECK(measured.offset < 0.002f);
		if (!is_music) CHECK(measured.loop_step <= std::max(measured.largest_step, 0.002f));
		CHECK(measured.highest_pitch > measured.lowest_pitch * 1.2f);
		CHECK(count_layers(clip->recipe()) >= 2);
		if (!is_music) continue;
		CHECK(clip->length() >= 60);
		CHECK(measured.largest_step < 0.1f);
		CHECK(measured.average > 0.02f);
		CHECK(measured.average < 0.06f);
	}
}

TEST_CASE("every sound is audible, varies in pitch, and neither clips nor clicks") { check_sounds(false); }
TEST_CASE("all music lasts at least a minute, is quiet and loops without a click") { check_sounds(true); }

TEST_CASE("a sound recipe always gives the same samples")
{
	const SoundRecipe& recipe = SoundLibrary::current().find("UIAnimalEat")->recipe();
	CHECK(synthesize(recipe).values == synthesize(recipe).values);
}
