#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/sound_output.h"
#include "engine/audio/sound_player.h"
#include "engine/audio/sound_recipe.h"
#include "engine/core/loop.h"

#include <chrono>
#include <cstdlib>
#include <doctest/doctest.h>
#include <thread>

using namespace engine;

static SoundPlayer::Clip make_clip(float seconds, bool is_tune = false)
{
	SoundLayer layer;
	layer.attack = 0;
	layer.decay = seconds;
	auto recipe = std::make_shared<SoundRecipe>();
	recipe->layers = {layer};
	recipe->is_tune = is_tune;
	recipe->loop_length = is_tune ? seconds : 0;
	return std::make_shared<const AudioClip>(recipe);
}

TEST_CASE("without a sound device, a sound player still advances through its clip")
{
	SoundPlayer player;
	player.play();
	CHECK_FALSE(player.is_playing()); // nothing to play
	player.set_clip(make_clip(1));
	CHECK_FALSE(player.is_playing());

	player.play();
	player.set_muted(true);
	player.advance(0.4f);
	CHECK(player.is_playing());
	CHECK(player.position() == doctest::Approx(0.4));

	player.pause();
	player.advance(5);
	CHECK_FALSE(player.is_playing());
	CHECK(player.position() == doctest::Approx(0.4));
	player.play();
	player.set_pitch(2);
	player.advance(0.25f);
	CHECK(player.position() == doctest::Approx(0.9));
	player.advance(0.1f);
	CHECK_FALSE(player.is_playing());
	CHECK(player.position() == 0);

	player.set_pitch(1);
	player.set_looping(true);
	player.set_position(0.5f);
	player.play();
	player.advance(2.75f);
	CHECK(player.is_playing());
	CHECK(player.position() == doctest::Approx(0.25));
	player.play(); // starts again from the beginning
	CHECK(player.position() == 0);
	player.set_clip(make_clip(2));
	CHECK_FALSE(player.is_playing());
	player.set_position(9);
	CHECK(player.position() < 2);
}

TEST_CASE("audio sources of one object play independently of each other and of the time scale")
{
	Loop& loop = Loop::current();
	loop.set_time_scale(0);
	SceneObject& object = loop.root().add_child("Speaker");
	AudioSource &one = object.add<AudioSource>(), &other = object.add<AudioSource>();
	one.set_clip(make_clip(1));
	other.set_clip(make_clip(2));
	loop.step(0);
	one.play();
	other.play();
	for (int i = 0; i < 12; ++i) loop.step(0.1f);
	CHECK_FALSE(one.is_playing());
	CHECK(other.is_playing());
	object.set_active(false);
	CHECK_FALSE(other.is_playing());
	object.set_active(true);
	CHECK_FALSE(other.is_playing());
	other.set_play_on_wake(true);
	object.set_active(false);
	object.set_active(true);
	CHECK(other.is_playing());
}

TEST_CASE("a sound device plays clips and tunes, which continue on the next device when it is removed")
{
	setenv("ALSOFT_DRIVERS", "null", 1); // a device that plays in real time without output
	SoundOutput& output = SoundOutput::current();
	SoundPlayer player;
	const auto run_until = [&player](auto condition) {
		const auto start = std::chrono::steady_clock::now();
		while (!condition() && std::chrono::steady_clock::now() - start < std::chrono::seconds(10)) {
			std::this_thread::sleep_for(std::chrono::milliseconds(5));
			Loop::current().step(0.005f);
			player.advance(0); // the position follows the device's own clock
		}
		return condition();
	};
	output.open();
	REQUIRE(run_until([&] { return output.is_open(); }));
	player.set_clip(make_clip(1)); // long enough to be seen playing on a busy machine
	player.play();
	CHECK(player.is_playing());
	CHECK(run_until([&] { return player.position() > 0.05f; }));
	player.pause();
	const float position = player.position();
	CHECK_FALSE(player.is_playing());
	player.play();
	CHECK(player.position() > position - 0.001f); // The device rounds to samples.
	CHECK(run_until([&] { return !player.is_playing(); }));

	for (const bool is_tune : {false, true}) {
		CAPTURE(is_tune);
		player.set_clip(make_clip(0.2f, is_tune));
		player.set_looping(true);
		player.play();
		CHECK(player.is_waiting());
		CHECK(run_until([&] { return player.position() > 0.1f; }));
		CHECK_FALSE(player.is_waiting());
		CHECK(run_until([&] { return player.position() < 0.1f; }));
		CHECK(player.is_playing());

		output.close();
		player.set_position(0.05f);
		player.advance(0.05f); // continues without a device
		CHECK(player.position() == doctest::Approx(0.1));
		output.open();
		REQUIRE(run_until([&] { return output.is_open(); }));
		CHECK(run_until([&] { return player.position() > 0.15f; }));
	}
	player.set_looping(false);
	CHECK(run_until([&] { return !player.is_playing(); }));
	output.close();
}

TEST_CASE("a muted tune keeps its time without the sound device, and is heard from there on")
{
	setenv("ALSOFT_DRIVERS", "null", 1);
	SoundOutput& output = SoundOutput::current();
	SoundPlayer player;
	const auto run_until = [&player](auto condition) {
		for (int i = 0; i < 2000 && !condition(); ++i) {
			std::this_thread::sleep_for(std::chrono::milliseconds(5));
			Loop::current().step(0.005f);
			player.advance(0);
		}
		return condition();
	};
	output.open();
	REQUIRE(run_until([&] { return output.is_open(); }));
	player.set_clip(make_clip(60, /*is_tune=*/true));
	player.set_looping(true);
	player.play();
	REQUIRE(run_until([&] { return player.position() > 0; }));

	player.set_muted(true);
	player.advance(20);
	CHECK(player.position() > 20); // The device would have played much less.
	CHECK(player.is_playing());
	CHECK_FALSE(player.is_waiting()); // A fade must not wait for it.

	player.set_muted(false);
	const float position = player.position();
	CHECK(player.is_waiting());
	CHECK(run_until([&] { return !player.is_waiting() && player.position() > position; }));
	CHECK(player.position() < position + 15);
	output.close();
}
