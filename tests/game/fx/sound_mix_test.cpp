// Listens to the mixed output of the game. SOUND_FOLDER=... also saves it as busy_play.wav.
#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/sound_library.h"
#include "engine/audio/sound_output.h"
#include "engine/core/random.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_board.h"
#include "game/board/ui/widget_board_socket.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "tests/engine/audio/wav_file.h"
#include "tests/game/fx/fx_fixture.h"

#include <algorithm>
#include <cmath>

using namespace game;
using engine::SoundOutput;
using engine::SoundSamples;

namespace {

constexpr size_t VALUES_A_FRAME = SoundSamples::RATE / 60 * 2;
SoundSamples s_recording{.channels = 2, .values = {}};

void record_frame()
{
	s_recording.values.resize(s_recording.values.size() + VALUES_A_FRAME);
	SoundOutput::current().render(std::span(s_recording.values).last(VALUES_A_FRAME));
}

SoundSamples record(const std::function<void()>& script)
{
	s_recording.values.clear();
	script();
	return s_recording;
}

int peak(const SoundSamples& sound)
{
	const auto [lowest, highest] = std::ranges::minmax(sound.values);
	return std::max(-int(lowest), int(highest));
}

// Returns the root mean square of the frames that are not silent.
double loudness(const SoundSamples& sound)
{
	double sum = 0, frames = 0;
	for (size_t start = 0; start < sound.values.size(); start += VALUES_A_FRAME) {
		double power = 0;
		for (size_t i = start; i < start + VALUES_A_FRAME; ++i) power += sound.values[i] * sound.values[i];
		if (power / VALUES_A_FRAME < 100 * 100) continue;
		sum += power / VALUES_A_FRAME;
		++frames;
	}
	return std::sqrt(sum / frames);
}

// Returns the greatest change of slope on the left channel. A click causes a large one.
int sharpest_bend(const SoundSamples& sound)
{
	int sharpest = 0;
	for (size_t i = 4; i < sound.values.size(); i += 2)
		sharpest =
		    std::max(sharpest, std::abs(sound.values[i] - 2 * sound.values[i - 2] + sound.values[i - 4]));
	return sharpest;
}

// Merges candies without a break, and plays sounds of purchases, animals, coins and rewards.
void play_busily(double seconds)
{
	const auto place_of = [](int index) {
		return Player::place_of(HUD::Bottom()->Board()->sockets()[size_t(index)]->object());
	};
	const double end = now() + seconds;
	for (int turn = 0; now() < end; ++turn) {
		if (const auto [candy, other] = BoardManager::find_merge_pair(); candy)
			Player::drag(place_of(candy->SocketIndex()), place_of(other->SocketIndex()), 15);
		else if (!BoardManager::has_empty_socket())
			BoardManager::remove(BoardManager::find_candy_min());
		BoardManager::create_candy(CandyManager::get_definition(1), CandySource::UnitTest);
		SoundManager::play_sound(SoundType::EventProductPurchase);
		if (turn % 3 == 0) SoundManager::play_sound(SoundTypeAnimal::Feline_Tiger_Celebrate);
		if (turn % 4 == 0)
			for (int coin = 0; coin < 10; ++coin)
				SoundManager::play_sound(SoundType::FlyoffCurrencyGeneralEnd, 0.05f * float(coin));
		if (turn % 20 == 0) SoundManager::play_sound(SoundType::EventReward_04);
		run_for(0.3);
	}
}

} // namespace

TEST_CASE("busy play does not clip, music is quieter than effects, and loops and stops do not click")
{
	play_game([] {
		engine::Random::global().set_seed(1);
		run_to_habitat();
		REQUIRE(SoundOutput::current().open_loopback());
		engine::Loop::current().on_draw_event.add<&record_frame>();
		SoundManager::play_music(SoundType::MusicMap, /*fade_in=*/true, 0, /*loop=*/true);

		const SoundSamples busy = record([] { play_busily(120); });
		write_wav("busy_play", busy);
		CHECK(peak(busy) < 32767);

		SoundManager::set_MuteMusic(true);
		const SoundSamples effects = record([] { play_busily(10); });
		SoundManager::set_MuteMusic(false);
		SoundManager::set_MuteSFX(true);
		SoundManager::lift_music();
		run_for(1);
		const SoundSamples music = record([] { run_for(10); });
		CHECK(loudness(music) * 2 < loudness(effects));

		const auto player =
		    engine::find_field(*SoundManager::Data(), "music_source").as<engine::Ref<engine::AudioSource>>();
		player->set_position(player->clip()->length() - 0.3f);
		run_for(0.25);
		const SoundSamples seam = record([] { run_for(0.1); });
		CHECK(player->position() < 0.2f);
		CHECK(sharpest_bend(seam) <= sharpest_bend(music));

		SoundManager::set_MuteMusic(true);
		SoundManager::set_MuteSFX(false);
		SoundManager::play_sound(SoundType::EventHabitatUnlock);
		run_for(0.7);
		const SoundSamples fanfare = record([] { run_for(0.3); });
		const SoundSamples cut = record([] {
			run_for(0.05);
			SoundManager::stop_sound(SoundType::EventHabitatUnlock);
			run_for(0.1);
		});
		CHECK(sharpest_bend(cut) <= sharpest_bend(fanfare));
		CHECK(std::abs(cut.values.back()) <= 2); // The mixer adds noise of that size.
		MESSAGE("peak " << peak(busy) << ", effects " << loudness(effects) << ", music " << loudness(music)
		                << ", bend at the seam " << sharpest_bend(seam) << " of " << sharpest_bend(music));
	});
}

TEST_CASE(
    "after each interruption the map's tune goes on with another part, and it keeps its place in a pause")
{
	play_game([] {
		REQUIRE(SoundOutput::current().open_loopback());
		engine::Loop::current().on_draw_event.add<&record_frame>();
		const auto player =
		    engine::find_field(*SoundManager::Data(), "music_source").as<engine::Ref<engine::AudioSource>>();
		float end = -1; // of the part that was heard last
		for (int start = 0; start < 4; ++start) {
			SoundManager::play_music(SoundType::MusicMap, /*fade_in=*/false, 0, /*loop=*/true);
			const float beginning = player->position();
			CHECK(beginning > end);

			run_for(1);
			engine::Loop::current().pause(true);
			run_for(1);
			engine::Loop::current().pause(false);
			run_for(1);
			REQUIRE(SoundOutput::current().open_loopback()); // The last device is gone.
			run_for(1);
			end = player->position();
			CHECK(std::abs(end - beginning - 3) < 0.1f);
			SoundManager::play_music(SoundType::MusicEggHatch, /*fade_in=*/false, 0, /*loop=*/true);
			run_for(0.1);
		}
	});
}

TEST_CASE("a shower of gems is no louder than the wheel that brings it")
{
	play_game([] {
		REQUIRE(SoundOutput::current().open_loopback());
		engine::Loop::current().on_draw_event.add<&record_frame>();
		SoundManager::set_MuteMusic(true);
		run_for(1);
		const SoundSamples wheel = record([] {
			SoundManager::play_sound(SoundType::EventFortuneWheelSpin);
			run_for(0.8);
		});
		SoundManager::stop_sound(SoundType::EventFortuneWheelSpin);
		run_for(1);
		const SoundSamples gems = record([] {
			for (int gem = 0; gem < 10; ++gem)
				SoundManager::play_sound(SoundType::FlyoffCurrencyPremiumEnd, 0.08f * float(gem));
			run_for(0.8);
		});
		CHECK(loudness(gems) <= loudness(wheel));
	});
}
