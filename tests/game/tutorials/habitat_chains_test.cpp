#include "engine/audio/audio_source.h"
#include "engine/audio/sound_library.h"
#include "engine/core/loop.h"
#include "engine/values/date.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/economy/ui/screen_player_level_up.h"
#include "game/enums/candy_box_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/world/world_object_habitat.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/widget_scrollable_map.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/text/string_cache.h"
#include "game/text/timer_texts.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/touch.h"

using namespace tutorial_test;

namespace {

constexpr HabitatType MEADOW = HabitatType::GrasslandMeadow;

HabitatType second_habitat() { return LineageManager::get_habitat_type_next(MEADOW); }
std::string second_name() { return StringCache::DISPLAY_NAMES_HABITAT_TYPE[second_habitat()]; }

void close_celebration()
{
	run_until([] { return habitat_test::shown<WidgetHabitatComplete>(); }, 10);
	run_for(1);
	tap(habitat_test::shown<WidgetHabitatComplete>(), "on_dismiss_click");
}

} // namespace

TEST_CASE("tutorial chains: a returning player is shown the earnings, and may then still double them")
{
	// What lies under the tap that ends the last step. In the third game the popup closes beneath the step.
	for (const std::string beneath : {"collect", "double", ""}) {
		CAPTURE(beneath);
		GameFolder folder;
		folder.play([] {
			start_with_only("TutorialWelcomeBack", 5);
			habitat_test::start_in_meadow(2);
			PopupManager::show<PopupWelcomeBack>({UISource::DebugMenu});
			run_for(1);
			CHECK(current_step().empty()); // The chain never begins in the first session.
		});
		folder.play([&] {
			start_with_tutorials();
			engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(3600));
			play_step("TutorialWelcomeBack_00");
			wait_for_step("TutorialWelcomeBack_01");
			CHECK(step_says(StringHelper::build_timer(ProfitManager::OfflineSecondsCap())));
			const engine::Ref<TutorialBase> last = TutorialManager::get_active();
			PopupWelcomeBack* const popup = PopupManager::get<PopupWelcomeBack>();
			if (beneath.empty()) {
				engine::Loop::current().pause(true);
				engine::Loop::current().pause(false);
				Player::step(3);
				CHECK(last->DismissSource() == UISource::TutorialListener); // not an error
			} else {
				engine::SceneObject& claim = *popup->TransformButtonClaim();
				engine::SceneObject* const offer = claim.parent()->find("widget_button_watch_video");
				REQUIRE(offer);
				CHECK(last->object().find("widget_button_watch_video") == offer); // lit like the other
				Player::click(beneath == "collect" ? claim : *offer);
				Player::step(3);
				CHECK(last->DismissSource() == UISource::TutorialTextStep);
				start_ads();
				run_until([&] { return find_button(popup, "on_watch_video_click"); }, 10);
				tap(popup, "on_watch_video_click");
				watch_video();
				CHECK(shows(wait_for<PopupWelcomeBack>(), "Doubled!"));
				run_for(1); // The result takes no input meanwhile.
				tap(popup, "on_claim_click", 0.5);
			}
			CHECK_FALSE(PopupManager::is_active<PopupWelcomeBack>());
			CHECK(TutorialManager::is_complete_chain("TutorialWelcomeBack"));
		});
	}
}

TEST_CASE("tutorial chains: a new habitat is shown on the map and gets its first egg, once")
{
	GameFolder().play([] {
		start_with_only("TutorialHabitatAcquired", 3);
		habitat_test::start_in_meadow(HabitatManager::NUM_SOCKETS_MAX - 1);
		// From now on the hatching screen is loaded, and opens at once.
		BoardManager::create_egg(EggType::Basic_01_05, EggSource::Debug);
		run_for(1);
		Player::click(HUD::Bottom()->get_widget_egg(BoardManager::get_egg())->object());
		watch_hatch();
		habitat_test::remove_eggs();
		BoardManager::create_egg(EggType::Basic_03_05, EggSource::Debug); // cannot hatch in the new habitat
		CHECK(current_step().empty());
		HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::AnimalFeed);
		wait_for_step("TutorialHabitatAcquired_00");
		CHECK(step_says(second_name()));
		play_step("TutorialHabitatAcquired_00");
		play_step("TutorialHabitatAcquired_01");
		habitat_test::wait_for_habitat();
		CHECK(HabitatManager::ActiveHabitatType() == second_habitat());
		play_step("TutorialHabitatAcquired_02");
		run_for(0.5);
		CHECK_FALSE(find_shown(UIManager::Data()->object(), "Faint dimmer")); // over the hatching
		watch_hatch();
		CHECK(HabitatManager::get_num_animals(second_habitat()) == 1);

		for (const std::string step :
		     {"TutorialHabitatAcquired_00", "TutorialHabitatAcquired_01", "TutorialHabitatAcquired_02"}) {
			CHECK(SaveSystem::get_bool(step + ":IsViewed" + EnumHelper::get_string(second_habitat())));
			CHECK_FALSE(TutorialManager::is_complete(step));
		}
		habitat_test::visit(MEADOW);
		CHECK(current_step().empty());
	});
}

TEST_CASE("tutorial chains: a new habitat is greeted with a photo, or its emblem alone while not on disk")
{
	for (const bool is_on_disk : {true, false})
		GameFolder().play([&] {
			start_with_only("TutorialHabitatAcquired", 3);
			habitat_test::start_in_meadow(2);
			if (is_on_disk) { // The scenery has been in use before, and comes from the pool.
				habitat_test::visit(HabitatType::IceBlue);
				habitat_test::visit(HabitatType::GrasslandMeadow);
			} else {
				AssetBundleManager::delete_asset_bundle(AssetBundleType::Habitats_00);
			}
			HabitatManager::acquire_habitat(HabitatType::IceBlue);
			engine::SceneObject& step = wait_for_step("TutorialHabitatAcquired_00").object();
			tap_beside_hand(); // The player was still buying candies, and has not seen the photo yet.
			const auto fanfare = engine::SoundLibrary::current().find("EventHabitatUnlock");
			CHECK(std::ranges::any_of(
			    SoundManager::SceneObject()->all_in_children<engine::AudioSource>(),
			    [&](const auto* player) { return player->is_playing() && player->clip() == fanfare; }));
			run_for(1);
			CHECK(HabitatManager::is_available_on_disk(HabitatType::IceBlue) == is_on_disk);

			const auto sceneries = step.all_in_children<WorldObjectHabitat>(/*with_inactive=*/false);
			REQUIRE(sceneries.size() == (is_on_disk ? 1 : 0));
			if (is_on_disk) {
				CHECK(sceneries.front()->HabitatType() == HabitatType::IceBlue);
				CHECK(sceneries.front()->object().layer == step.layer);
			}
			const engine::SceneObject& emblem = *find_shown(step, "widget_habitat_type");
			const float size = emblem.world().scale.x / step.world().scale.x;
			CHECK(size == doctest::Approx(is_on_disk ? 0.46f : 1).epsilon(0.01));
		});
}

TEST_CASE("tutorial chains: a candy box that opens by itself makes its offer after the greeting, not beneath")
{
	for (const bool is_following : {false, true})
		GameFolder().play([&] {
			INFO("follows the greeting to the map: ", is_following);
			start_with_only("TutorialHabitatAcquired", 14);
			habitat_test::start_in_meadow(2);
			HabitatManager::acquire_habitat(HabitatType::IceBlue);
			wait_for_step("TutorialHabitatAcquired_00");
			BoardManager::create_candy_box(CandyBoxType::VideoUpgrade, CandySource::Random);
			run_for(8);
			CHECK(current_step() == "TutorialHabitatAcquired_00");
			CHECK(PopupManager::stack().empty());
			if (is_following) {
				play_step("TutorialHabitatAcquired_00");
				wait_for_step("TutorialHabitatAcquired_01");
				CHECK(PopupManager::stack().empty()); // It has not come along onto the map.
			} else {
				Player::tap(engine::Key::Escape);
				run_until([] { return PopupManager::is_active("PopupCandyUpgrade"); }, 6);
			}
		});
}

TEST_CASE(
    "tutorial chains: a player who does not want to visit a new habitat can decline, once for each step")
{
	GameFolder().play([] {
		start_with_only("TutorialHabitatAcquired", 3);
		habitat_test::start_in_meadow(HabitatManager::NUM_SOCKETS_MAX);
		HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::AnimalFeed);
		const auto decline = [](const std::string& step) {
			wait_for_step(step);
			run_for(1.5); // A tap while the photo is still arriving does not count.
			tap_beside_hand();
			run_for(3);
			CHECK(current_step().empty());
		};
		decline("TutorialHabitatAcquired_00");
		CHECK(ScreenManager::is_active<ScreenHabitat>());
		HUD::Bottom()->on_map_click();
		decline("TutorialHabitatAcquired_01");
		CHECK(ScreenManager::is_active<ScreenMap>());
		CHECK(HabitatManager::ActiveHabitatType() == MEADOW);
		habitat_test::visit(MEADOW);
		run_for(3);
		CHECK(current_step().empty());
	});
}

TEST_CASE("tutorial chains: the steps to a new habitat wait until a level-up or a reward is closed")
{
	GameFolder().play([] {
		const auto tap_through_to = [](std::string_view screen) {
			for (int tap = 0; tap < 30 && !ScreenManager::is_active(screen); ++tap) {
				CHECK(current_step().empty());
				run_for(1);
				if (!ScreenManager::is_active(screen)) Player::click(engine::Vec2{0, -540});
				Player::step(3);
			}
		};
		start_with_only("TutorialHabitatAcquired", 3);
		habitat_test::start_in_meadow(HabitatManager::NUM_SOCKETS_MAX);
		CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed(), CurrencySource::Debug);
		HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::AnimalFeed);
		run_for(1);
		HUD::Bottom()->on_player_level_up_click();
		run_for(2);
		CHECK(ScreenManager::is_active<ScreenPlayerLevelUp>());
		tap_through_to(ScreenHabitat::CLASS_NAME);
		play_step("TutorialHabitatAcquired_00");

		ScreenManager::show<ScreenRewards>(
		    {RewardManager::create_rewards_random(TierType::Bronze, RewardSource::DailyReward),
		     UISource::DebugMenu});
		run_for(2);
		CHECK(ScreenManager::is_active<ScreenRewards>());
		tap_through_to(ScreenMap::CLASS_NAME);
		play_step("TutorialHabitatAcquired_01");
	});
}

TEST_CASE("tutorial chains: closing the celebration of a full habitat shows one step in each session")
{
	GameFolder folder;
	folder.play([] {
		start_with_only("TutorialHabitatComplete", 3);
		habitat_test::start_in_meadow(HabitatManager::NUM_SOCKETS_MAX);
		close_celebration();
		wait_for_step("TutorialHabitatComplete_00");
		CHECK(step_says(second_name()));
		play_step("TutorialHabitatComplete_00");
		run_for(3);
		CHECK(current_step().empty());
	});
	folder.play([] {
		start_with_tutorials();
		run_until([] { return Main::IsGamePlayable(); });
		TutorialManager::skip_tutorial_chain("TutorialHabitatAcquired_00");
		habitat_test::stock(second_habitat(), HabitatManager::NUM_SOCKETS_MAX);
		habitat_test::visit(second_habitat());
		egg_fixture::return_to_habitat();
		close_celebration();
		play_step("TutorialHabitatComplete_01");
		CHECK(TutorialManager::is_complete_chain("TutorialHabitatComplete"));
	});
}

TEST_CASE(
    "tutorial chains: leaving the celebration of a full habitat shows no step until the player closes one")
{
	GameFolder().play([] {
		start_with_only("TutorialHabitatComplete", 3);
		habitat_test::stock(second_habitat(), HabitatManager::NUM_SOCKETS_MAX);
		habitat_test::start_in_meadow(HabitatManager::NUM_SOCKETS_MAX);
		const auto check_celebration = [] {
			habitat_test::wait_for_habitat();
			run_for(1);
			CHECK(habitat_test::shown<WidgetHabitatComplete>());
			CHECK(current_step().empty());
		};
		for (const std::string_view place : {"on_animal_inventory_click", "on_map_click"}) {
			tap(HUD::Bottom(), place, 2);
			tap(HUD::Bottom(), "on_habitat_click", 1);
			check_celebration();
		}
		for (const HabitatType habitat : {second_habitat(), MEADOW}) {
			tap(HUD::Bottom(), "on_map_click", 2);
			ScreenMap* const map = wait_for<ScreenMap>();
			map->snap_to_habitat(habitat);
			run_for(1);
			tap(map->get_widget_scrollable(habitat), "on_habitat_click", 1);
			check_celebration();
		}
		close_celebration();
		wait_for_step("TutorialHabitatComplete_00");
	});
}
