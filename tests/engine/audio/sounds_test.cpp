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

struct Heard {
	float peak = 0, loudest = 0, average = 0; // of 1
	float dullest = 1e9f, brightest = 0;      // crossings of zero a second
	float offset = 0;                         // of the middle line
	float jump = 0, seam = 0;                 // between two neighbours; between the last sample and the first
};

static Heard listen(const SoundSamples& sound)
{
	constexpr size_t WINDOW = SoundSamples::RATE / 50;
	std::vector<float> left;
	for (size_t i = 0; i < sound.values.size(); i += size_t(sound.channels))
		left.push_back(sound.values[i] / 32768.0f);
	Heard heard;
	std::vector<std::pair<float, float>> windows; // loudness and brightness
	double all = 0, sum = 0;
	int crossings = 0;
	for (size_t i = 0; i < left.size(); ++i) {
		const float before = i ? left[i - 1] : left[0];
		heard.peak = std::max(heard.peak, std::abs(left[i]));
		heard.jump = std::max(heard.jump, std::abs(left[i] - before));
		crossings += before < 0 && left[i] >= 0;
		sum += left[i] * left[i];
		if ((i + 1) % WINDOW && i + 1 < left.size()) continue;
		windows.emplace_back(std::sqrt(sum / WINDOW), crossings * 50);
		all += sum;
		sum = crossings = 0;
	}
	heard.offset = std::abs(std::accumulate(left.begin(), left.end(), 0.0f)) / float(left.size());
	heard.seam = std::abs(left.front() - left.back());
	heard.average = float(std::sqrt(all / double(left.size())));
	for (const auto& window : windows) heard.loudest = std::max(heard.loudest, window.first);
	for (const auto& [loudness, brightness] : windows) {
		if (loudness < heard.loudest / 10) continue;
		heard.dullest = std::min(heard.dullest, brightness);
		heard.brightest = std::max(heard.brightest, brightness);
	}
	return heard;
}

static size_t count_layers(const SoundRecipe& recipe)
{
	size_t count = recipe.layers.size();
	for (const SoundNotes& part : recipe.notes) count += count_layers(*part.instrument);
	return count;
}

// Returns as much of the tune as it lasts, from its third second on, so that its return to the beginning is
// part of it.
static SoundSamples play_around(const std::shared_ptr<const AudioClip>& tune)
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
		const SoundSamples sound = is_music ? play_around(clip) : synthesize(clip->recipe());
		write_wav(name, sound);
		CHECK(sound.values.size() / size_t(sound.channels) ==
		      size_t(std::lround(clip->length() * SoundSamples::RATE)));
		const Heard heard = listen(sound);
		CHECK(heard.peak < 0.96f);
		CHECK(heard.loudest > 0.02f);
		CHECK(heard.offset < 0.002f);
		if (!is_music) CHECK(heard.seam <= std::max(heard.jump, 0.002f));
		CHECK(heard.brightest > heard.dullest * 1.2f);
		CHECK(count_layers(clip->recipe()) >= 2);
		if (!is_music) continue;
		CHECK(clip->length() >= 60);
		CHECK(heard.jump < 0.1f);
		CHECK(heard.average > 0.02f);
		CHECK(heard.average < 0.06f);
	}
}

TEST_CASE("every sound is audible, varies in pitch, and neither clips nor clicks") { check_sounds(false); }
TEST_CASE("all music lasts at least a minute, is quiet and loops without a click") { check_sounds(true); }

TEST_CASE("a recipe always gives the same samples")
{
	const SoundRecipe& recipe = SoundLibrary::current().find("UIAnimalEat")->recipe();
	CHECK(synthesize(recipe).values == synthesize(recipe).values);
}
