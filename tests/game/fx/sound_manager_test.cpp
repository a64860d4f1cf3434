#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/touch/button.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/enums/acceleration_type.h"
#include "game/enums/rarity.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/fx/sound/sound_item.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/habitat/popup_habitat_acquired.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/save/save_system.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/products/real_money/product_token_fortune_wheel.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/ui/base/mutex.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/fx/fx_fixture.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/touch.h"

#include <algorithm>
#include <cstddef>
#include <set>
#include <tuple>
#include <type_traits>

using namespace game;
using engine::AudioSource;
using enum SoundType;

namespace {

constexpr SoundTypeAnimal ROAR = SoundTypeAnimal::Feline_Tiger_Celebrate;

std::vector<AudioSource*> players() { return SoundManager::SceneObject()->all_in_children<AudioSource>(); }

AudioSource& music()
{
	return *engine::find_field(*SoundManager::Data(), "music_source").as<engine::Ref<AudioSource>>();
}

// Returns the number of players that are playing the sound.
int heard(auto type)
{
	return int(std::ranges::count_if(players(), [&](const AudioSource* player) {
		return player->is_playing() && player->clip()->name().starts_with(engine::name_of(type));
	}));
}

// Raises the event with only the sound manager listening. It reads none of the arguments, so they are blank.
template<class... A> void raise(engine::Event<A...>& event)
{
	alignas(std::max_align_t) static std::byte s_anything[16384];
	const auto argument = []<class T>(std::type_identity<T>) -> decltype(auto) {
		if constexpr (std::is_reference_v<T>)
			return reinterpret_cast<T>(s_anything);
		else
			return T{};
	};
	event.clear();
	SoundManager::add_listeners();
	event(argument(std::type_identity<A>())...);
}

void start_music(SoundType type)
{
	SoundManager::stop_music(/*fade_out=*/false);
	SoundManager::play_music(type, /*fade_in=*/false, 0, /*loop=*/true);
}

} // namespace

TEST_CASE("every sound type and voice has a clip, and the music fades out within a second")
{
	play_game([] {
		for (const SoundType type : values_of<SoundType>())
			CHECK_MESSAGE((SoundManager::get_duration(type) > 0) == (type != Invalid), engine::name_of(type));
		for (const SoundTypeAnimal type : values_of<SoundTypeAnimal>()) {
			if (type == SoundTypeAnimal::Invalid || engine::name_of(type).starts_with('_')) continue;
			SoundItemAnimal* const voice = SoundManager::get_sound(type);
			CHECK_MESSAGE((voice && voice->Clip()), engine::name_of(type));
		}
		CHECK(SoundManager::stop_music(/*fade_out=*/true, 2) < 3);
	});
}

TEST_CASE("a sound that plays many times a minute comes in several pitches")
{
	play_game([] {
		for (const SoundType type :
		     {UITap, UICandyDrag, UICandyMerge, UICandyBoxOpen, UIAnimalEat, EventProductPurchase,
		      FlyoffGeneralEnd, FlyoffCurrencyGeneralEnd, FlyoffCurrencyPremiumEnd, FlyoffCandyBoxEnd}) {
			CAPTURE(engine::name_of(type));
			std::set<std::string> names;
			for (int play = 0; play < 30; ++play) {
				SoundManager::play_sound(type);
				names.insert(SoundManager::get_audio_player(type, /*looping=*/false)->clip()->name());
				SoundManager::stop_sound(type);
				run_for(0.3);
			}
			CHECK(names.size() == 3);
		}
	});
}

TEST_CASE("game events and purchases play their sounds")
{
	play_game([] {
		const Ptr<Egg> egg = BoardManager::create_egg(EggType::Basic_01_02, EggSource::UnitTest);
		const std::tuple<const char*, void (*)(const Ptr<Egg>&), SoundType> CASES[] = {
		    {"swap", [](auto&) { raise(BoardManager::on_board_objects_swapped_event); },
		     EventBoardObjectSwap},
		    {"candy", [](auto&) { raise(WidgetCandy::on_widget_candy_drag_drop_start_event); }, UICandyDrag},
		    {"animal", [](auto&) { raise(WorldObjectAnimal::on_world_object_animal_drag_drop_start_event); },
		     UIAnimalDrag},
		    {"hatched", [](auto& e) { Egg::on_egg_hatched_event(e, nullptr, false); }, EventEggHatch},
		    {"incubation", [](auto& e) { Egg::on_egg_incubation_event(e); }, EventEggIncubation},
		    {"luck", [](auto&) { raise(LuckyEventManager::on_lucky_event_claimed_event); },
		     EventLuckyCollect},
		    {"gems",
		     [](auto&) { raise(ProductCurrencyPremium::on_product_currency_premium_purchased_event); },
		     EventReward_03},
		    {"ProductAnimal", [](auto&) { raise(ProductAnimal::on_product_animal_purchased_event); },
		     EventProductPurchase},
		    {"ProductAnimalEvolve",
		     [](auto&) { raise(ProductAnimalEvolve::on_product_animal_evolve_purchased_event); },
		     EventProductPurchase},
		    {"ProductAnimalGacha",
		     [](auto&) { raise(ProductAnimalGacha::on_product_animal_gacha_purchased_event); },
		     EventProductPurchase},
		    {"ProductTokenGacha",
		     [](auto&) { raise(ProductTokenGacha::on_product_token_gacha_purchased_event); },
		     EventProductPurchase},
		    {"ProductCandy", [](auto&) { raise(ProductCandy::on_product_candy_purchased_event); },
		     EventProductPurchase},
		    {"ProductCurrencySoft",
		     [](auto&) { raise(ProductCurrencySoft::on_product_currency_soft_purchased_event); },
		     EventProductPurchase},
		    {"ProductCurrencySoftExchange",
		     [](auto&) {
			     raise(ProductCurrencySoftExchange::on_product_currency_soft_exchange_purchased_event);
		     },
		     EventProductPurchase},
		    {"ProductCurrencyTreat",
		     [](auto&) { raise(ProductCurrencyTreat::on_product_currency_treat_purchased_event); },
		     EventProductPurchase},
		    {"ProductEgg", [](auto&) { raise(ProductEgg::on_product_egg_purchased_event); },
		     EventProductPurchase},
		    {"ProductEggAccelerate",
		     [](auto&) { raise(ProductEggAccelerate::on_product_egg_accelerate_purchased_event); },
		     EventProductPurchase},
		    {"ProductFestivalRewardBundle",
		     [](auto&) {
			     raise(ProductFestivalRewardBundle::on_product_festival_reward_bundle_purchased_event);
		     },
		     EventProductPurchase},
		    {"ProductRewardBundle",
		     [](auto&) { raise(ProductRewardBundle::on_product_reward_bundle_purchased_event); },
		     EventProductPurchase},
		    {"ProductSubscription",
		     [](auto&) { raise(ProductSubscription::on_product_subscription_purchased_event); },
		     EventProductPurchase},
		    {"ProductTokenFortuneWheel",
		     [](auto&) { raise(ProductTokenFortuneWheel::on_product_token_fortune_wheel_purchased_event); },
		     EventProductPurchase},
		    {"ProductWelcomeBack",
		     [](auto&) { raise(ProductWelcomeBack::on_product_welcome_back_double_purchased_event); },
		     EventProductPurchase},
		};
		for (const auto& [name, happen, sound] : CASES) {
			CAPTURE(name);
			run_for(0.3); // longer than any sound must wait before it may play again
			SoundManager::stop_sound(sound);
			happen(egg);
			CHECK(heard(sound) == 1);
		}
	});
}

TEST_CASE("the ready-to-hatch sound plays when an egg's incubation ends, and not before it has begun")
{
	play_game([] {
		while (const Ptr<Egg> egg = BoardManager::get_egg()) BoardManager::remove(egg, HabitatType::Invalid);
		const Ptr<Egg> egg = BoardManager::create_egg(EggType::Basic_01_02, EggSource::UnitTest);
		EggManager::refresh();
		CHECK(heard(UIEggReadyToHatch) == 0);
		REQUIRE(egg->start_incubation());
		egg->accelerate_hatch(AccelerationType::Debug, egg->SecondsRemaining() - 2);
		run_for(1);
		CHECK(heard(UIEggReadyToHatch) == 0);
		run_until([] { return heard(UIEggReadyToHatch) == 1; }, 2);
	});
}

TEST_CASE("touching a button plays a click")
{
	play_game([] {
		PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
		run_for(1);
		tap(PopupManager::get<PopupQuitGame>(), "on_dismiss_click");
		CHECK(heard(UIButtonAccept_00) + heard(UIButtonDismiss) == 1);
	});
}

TEST_CASE("feeding an animal and unlocking a habitat play their sounds")
{
	play_game([] {
		habitat_test::start_in_meadow();
		habitat_test::hold_over_socket(habitat_test::put_candy(2), 0);
		Player::release();
		run_until([] { return heard(UIAnimalEat) == 1; }, 1);

		PopupManager::show<PopupHabitatAcquired>({HabitatType::DesertCactus, UISource::DebugMenu});
		run_until([] { return heard(EventHabitatUnlock) == 1; }, 2);
	});
}

TEST_CASE("at most sixteen sounds play at once, and a further one stops the shortest")
{
	play_game([] {
		run_for(2);
		for (const SoundType type : values_of<SoundType>()) SoundManager::stop_sound(type);
		for (int i = 0; i < 16; ++i) SoundManager::play_sound(i == 9 ? UICheckBoxSlam : UIAnimalReveal);
		CHECK(heard(UIAnimalReveal) == 15);
		CHECK(heard(UICheckBoxSlam) == 1);
		SoundManager::play_sound(UIQuestNew);
		CHECK(heard(UIQuestNew) == 1);
		CHECK(heard(UIAnimalReveal) == 15);
		CHECK(heard(UICheckBoxSlam) == 0);
	});
}

TEST_CASE("equal sounds at once play as one, delayed sounds all play, and equal loops play as one")
{
	play_game([] {
		SoundManager::play_sound({UICandyMerge, Invalid, UICandyMerge});
		CHECK(heard(UICandyMerge) == 1);
		SoundManager::play_sound(UICandyMerge, 0.1f);
		SoundManager::play_sound(UIQuestNew, 0.15f);
		CHECK(heard(UIQuestNew) == 0);
		run_for(0.2);
		CHECK(heard(UICandyMerge) == 2);
		CHECK(heard(UIQuestNew) == 1);

		const char* const LOOP =
		    R"(<box class="SoundEffectController" sound_type="EventParticleIdle" loop="true" play_on_enable="true"/>)";
		engine::SceneObject& first = build(LOOP);
		build(LOOP);
		run_for(SoundManager::get_duration(EventParticleIdle) + 1);
		CHECK(heard(EventParticleIdle) == 1);
		first.set_active(false);
		CHECK(heard(EventParticleIdle) == 0);

		SoundManager::MutexAnimalSound().latch(Main::Data());
		SoundManager::play_sound(ROAR);
		CHECK(heard(ROAR) == 0);
		SoundManager::MutexAnimalSound().release(Main::Data());
		SoundManager::play_sound(ROAR);
		CHECK(heard(ROAR) == 1);
	});
}

TEST_CASE("a sound that pauses with the game resumes with it, or is dropped if it was due in the pause")
{
	play_game([] {
		for (const SoundType type : values_of<SoundType>()) SoundManager::stop_sound(type);
		SoundManager::play_sound(EventFortuneWheelSpin);
		SoundManager::play_sound(EventHabitatUnlock);
		SoundManager::play_sound(UIAnimalReveal, 0.5f);
		run_for(0.3);
		Main::pause_game();
		SoundManager::play_sound(UIQuestComplete);
		run_for(0.3);
		CHECK(heard(EventFortuneWheelSpin) == 0);
		CHECK(heard(UIAnimalReveal) == 1);

		// The stopped sound's position must not start the next sound that its player is prepared for.
		SoundManager::stop_sound(EventHabitatUnlock);
		Main::unpause_game();
		CHECK(heard(EventFortuneWheelSpin) == 1);
		CHECK(SoundManager::get_audio_player(EventFortuneWheelSpin, /*looping=*/false)->position() ==
		      about(0.3));
		CHECK(heard(UIQuestComplete) == 0);
		SoundManager::play_sound(EventAnimalGachaSpin, 0.1f);
		Main::pause_game();
		run_for(0.2);
		Main::unpause_game();
		CHECK(heard(EventAnimalGachaSpin) == 0);
	});
}

TEST_CASE("the mute settings survive a restart and a suspension of the audio")
{
	GameFolder folder;
	folder.play([] {
		wait_until_unpaused();
		SoundManager::set_MuteMusic(true);
	});
	folder.play([] {
		wait_until_unpaused();
		// Music and effects are saved under each other's key.
		CHECK(SaveSystem::get_bool("SoundManager::MuteSFX"));
		CHECK(music().is_muted());
		SoundManager::play_sound(UIQuestNew);
		SoundManager::play_sound(ROAR);
		const AudioSource* const effect = SoundManager::get_audio_player(UIQuestNew, /*looping=*/false);
		SoundManager::suspend_audio();
		CHECK(effect->is_muted());
		CHECK_FALSE(SoundManager::get_audio_player(ROAR)->is_muted());
		SoundManager::restore_audio();
		CHECK_FALSE(effect->is_muted());
		CHECK(music().is_muted());

		SoundManager::set_MuteSFX(true);
		// This adds players to the pool. They must be muted too.
		for (int i = 0; i < 16; ++i) SoundManager::play_sound(UIQuestNew);
		CHECK(std::ranges::all_of(players(), &AudioSource::is_muted));
	});
}

TEST_CASE("rewards and tutorials lower the music, and it returns to its volume when both have ended")
{
	play_game([] {
		start_music(MusicGachaSilver);
		const float volume = SoundManager::get_default_volume(MusicGachaSilver);
		const Ptr<Animal> animal = AnimalManager::create_animal(AnimalType::WolfGrey, AnimalSource::UnitTest);
		const auto fanfare = SoundType(51799999 + int32_t(animal->Rarity()));
		SoundManager::play_sound_acquired(animal);
		CHECK(heard(fanfare) == 1);
		run_for(0.4);
		CHECK(SoundManager::MusicState() == MusicState::Ducked);
		const float ducked = music().volume();
		CHECK(ducked < volume / 2);
		run_for(SoundManager::get_duration(fanfare) + 1);
		CHECK(music().volume() == volume);

		SoundManager::play_sound(EventReward_02);
		run_for(0.1);
		// A tutorial does the same. Now the end of the reward's sound must not raise the music.
		SoundManager::duck_music();
		run_for(SoundManager::get_duration(EventReward_02) + 1);
		CHECK(music().volume() == ducked);
		SoundManager::lift_music();
		run_for(1);
		CHECK(SoundManager::MusicState() == MusicState::Playing);
		CHECK(music().volume() == volume);
	});
}

TEST_CASE("music can restart during its fade-out, fade in after a delay, and pause with the window")
{
	play_game([] {
		start_music(MusicGachaSilver);
		SoundManager::stop_music(/*fade_out=*/true);
		run_for(0.4);
		SoundManager::play_music(MusicGachaSilver, /*fade_in=*/true, 0, /*loop=*/true);
		run_for(2);
		CHECK(SoundManager::is_playing(MusicGachaSilver));
		CHECK(music().volume() == SoundManager::get_default_volume(MusicGachaSilver));

		SoundManager::stop_music(/*fade_out=*/true);
		SoundManager::play_music(MusicEggHatch, /*fade_in=*/true, 1, /*loop=*/true);
		run_for(0.9);
		CHECK(SoundManager::MusicState() == MusicState::Stopped);
		run_for(0.2);
		CHECK(SoundManager::is_playing(MusicEggHatch));
		CHECK(music().volume() < 0.1f);
		run_for(2);

		const auto minimise_for_a_second = [] {
			engine::Loop::current().pause(true);
			run_for(1);
			engine::Loop::current().pause(false);
			run_for(0.05);
		};
		const float position = music().position();
		minimise_for_a_second();
		CHECK(SoundManager::is_playing(MusicEggHatch));
		CHECK(music().position() < position + 0.2f);

		SoundManager::pause_music(/*fade_out=*/true); // the fade ends while the window is minimised
		minimise_for_a_second();
		CHECK(SoundManager::MusicState() == MusicState::Paused);
		CHECK_FALSE(music().is_playing());
		SoundManager::play_music(MusicEggHatch, /*fade_in=*/false, 0, /*loop=*/true);
		CHECK(music().position() == 0);
	});
}

TEST_CASE("sound items choose their clip in turn, at random or from a resource")
{
	play_game([] {
		const std::pair<const char*, const char*> CASES[] = {
		    {R"(<box class="SoundItemSequential" audio_clips="UITap UIQuestNew"/>)",
		     "UITap UIQuestNew UITap "},
		    {R"(<box class="SoundItemRandom" audio_clips="UITap"/>)", "UITap UITap UITap "},
		    {R"(<box class="SoundItemRandom"/>)", "- - - "},
		    {R"(<box class="SoundItemResource"><record field="resource_id" file_path="Sounds/UITap"/></box>)",
		     "UITap UITap UITap "}};
		for (const auto& [text, expected] : CASES) {
			SoundItemBase& item = *build(text).get<SoundItemBase>();
			std::string names;
			for (int i = 0; i < 3; ++i) {
				const auto clip = item.Clip();
				names += (clip ? clip->name() : "-") + " ";
			}
			CHECK(names == expected);
		}
	});
}
