#include "engine/core/loop.h"
#include "engine/ui/panel.h"
#include "engine/ui/sprite.h"
#include "engine/values/date.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/fx/effects/visual_effects.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/toasts/toaster.h"
#include "game/ui/managers/popup_manager.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/film.h"

#include <cstdlib>
#include <optional>

using namespace tutorial_test;

namespace {

std::vector<std::string> s_completed; // steps that the player brought to their end

void on_tutorial_complete(TutorialBase*, TutorialManager::Type type, CompletionType completion)
{
	if (completion == CompletionType::Gameplay) s_completed.emplace_back(type);
}

void start_as_newcomer()
{
	start_with_tutorials();
	engine::Random::global().set_seed(1);
	TutorialManager::on_tutorial_complete_event.add<&on_tutorial_complete>();
}

void check_intro_was_played()
{
	REQUIRE(s_completed.size() == 10);
	for (int index = 0; index < 10; ++index) CHECK(s_completed[size_t(index)] == intro_step(index));
	CHECK(Toaster::IsUnlocked());
}

void check_candy_can_be_bought()
{
	run_for(1.5);
	REQUIRE(HUD::Bottom()->IsBoardIdle());
	const size_t candies = BoardManager::get_candy().size();
	Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
	CHECK(BoardManager::get_candy().size() == candies + 1);
}

// Checks that the fed animal's earnings are drawn behind the step, and that its effect plays.
void check_world_is_behind(TutorialBase& step)
{
	const auto earnings = FlyoffManager::get_transform(FlyoffDepth::World)->get<engine::UIPanel>();
	CHECK(earnings->depth() < step.get_panel_depth_min());
	run_until([] { return habitat_test::shown<VisualEffects>(); }, 2);
}

// Checks that the hand drags a copy of the candy that the step lifts, until the player drags the candy
// itself.
void check_hand_carries_candy(const std::string& name)
{
	engine::SceneObject& step = wait_for_step(name).object();
	const auto carried = find_shown(step, "drag_hand")->in_children<engine::UISprite>();
	const auto candy = step.in_children<WidgetCandy>();
	CHECK(carried->sprite_name() == candy->Candy()->SpriteName());
	Player::press(candy->object());
	Player::move(Player::place_of(candy->object()) + engine::Vec2{0, -30}, 5);
	CHECK_FALSE(find_shown(step, "drag_hand")); // Else the player would see the candy twice.
	Player::release();
	Player::step(6);
	CHECK(find_shown(step, "drag_hand"));
	CHECK(carried->object().parent()->get<engine::UIWidget>()->alpha() ==
	      0); // The candy is still flying back.
}

} // namespace

// Saves pictures if TALLOWICK_FILM names a folder.
TEST_CASE("intro: a newcomer who follows the hand hatches an animal and feeds it twice")
{
	GameFolder folder;
	folder.play([] {
		start_as_newcomer();
		run_until([] { return TutorialManager::is_any_active(); });
		std::optional<Film> film;
		if (const char* const path = std::getenv("TALLOWICK_FILM")) film.emplace(path).keep_shooting();
		play_intro(0, 3);
		const Ptr<Animal> animal = AnimalManager::get_animal_oldest(/*is_on_disk=*/true);
		REQUIRE(animal);
		CHECK(animal->FeedGoal() == 1);
		play_intro(3, 4);
		check_hand_carries_candy(intro_step(4));
		play_intro(4, 7);
		check_world_is_behind(wait_for_step(intro_step(7)));
		check_hand_carries_candy(intro_step(7));
		play_intro(7, 8);
		check_hand_carries_candy(intro_step(8));
		CHECK(animal->FeedGoalPrevious() == 1);
		CHECK_FALSE(Toaster::IsUnlocked());
		play_intro(8, 10);
		CHECK(animal->FeedGoalPrevious() == 2);
		check_intro_was_played();
		CHECK(Main::SecondsInGame() < 180);
		CHECK(PlayerManager::Level() == 1);
		CHECK_FALSE(PlayerManager::IsPendingLevelUp());
		check_candy_can_be_bought();
		habitat_test::check_sockets_show_the_save();
	});
	folder.play([] {
		start_with_tutorials();
		run_to_habitat();
		CHECK(TutorialManager::is_complete_chain("TutorialIntro"));
		CHECK_FALSE(TutorialManager::is_any_active());
	});
}

TEST_CASE("intro: the view is dimmed until the first egg hatches, but not for that, the first meal and merge")
{
	GameFolder().play([] {
		start_as_newcomer();
		play_intro(0, 1);
		follow_hand(wait_for_step(intro_step(1)));
		while (!ScreenManager::is_active<ScreenEggHatch>()) {
			REQUIRE(darkness() == doctest::Approx(1));
			Player::step();
		}
		run_for(0.3);
		CHECK(darkness() == doctest::Approx(0));

		watch_hatch();
		play_intro(2, 4);
		follow_hand(wait_for_step(intro_step(4)));
		run_until([] { return current_step() == intro_step(5); }, 1);
		run_for(0.3);
		CHECK(darkness() == doctest::Approx(0));

		play_intro(5, 7);
		follow_hand(wait_for_step(intro_step(7)));
		run_until([] { return current_step() == intro_step(8); }, 1);
		run_for(0.3);
		CHECK(darkness() == doctest::Approx(0));
	});
}

TEST_CASE("intro: quick taps turn no page before it can be read")
{
	GameFolder().play([] {
		start_as_newcomer();
		play_intro(0, 4);
		follow_hand(wait_for_step(intro_step(4)));
		run_until([] { return current_step() == intro_step(5); }, 1);
		run_for(0.2);
		tap_beside_hand(); // The player is still feeding.
		TutorialBase& step = wait_for_step(intro_step(5));
		CHECK(step.IndexTextStep() == 0);
		follow_hand(step);
		CHECK(step.IndexTextStep() == 1);
		run_for(0.2);
		follow_hand(step); // a double tap
		run_for(0.7);
		CHECK(current_step() == intro_step(5));
		follow_hand(step);
		run_until([] { return current_step() == intro_step(6); }, 5);
	});
}

TEST_CASE("intro: every step works after stray touches, the back key, a night minimised and without coins")
{
	GameFolder folder;
	folder.play([] {
		start_as_newcomer();
		for (int index = 0; index < 10; ++index) {
			CAPTURE(index);
			TutorialBase& step = wait_for_step(intro_step(index));
			if (step.is_a(TutorialInteraction::CLASS_NAME)) {
				// The tabs, the collection button, the counters and the animal.
				for (const engine::Vec2 place :
				     {engine::Vec2{-288, -580}, {288, -580}, {-284, -434}, {-60, 590}, {-200, 0}})
					Player::click(place);
				if (engine::SceneObject* const hand = find_shown(step.object(), "drag_hand"))
					Player::drag(way_of(*hand).first, {300, -434});
			}
			Player::tap(engine::Key::Escape);
			Player::tap(engine::Key::Menu);
			engine::Loop::current().pause(true);
			engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(8 * 3600));
			engine::Loop::current().pause(false);
			run_for(3);
			CHECK(PopupManager::stack().empty());
			if (index == 2 || index == 5)
				CurrencyManager::set_amount(CurrencyType::Soft, 0, CurrencySource::Debug);
			play_intro(index, index + 1);
		}
		check_intro_was_played();
	});
}

TEST_CASE("intro: after a kill at any step the player gets to a working board")
{
	for (int step = 0; step < 10; ++step) {
		CAPTURE(step);
		GameFolder folder;
		folder.play_and_kill([=] {
			start_as_newcomer();
			play_intro(0, step);
			wait_for_step(intro_step(step));
		});
		folder.play([] {
			start_as_newcomer();
			run_until([] { return ScreenMap::IsScreenIdle() && !UIManager::IsLoading(); });
			if (AnimalManager::NumAnimals() == 0) {
				play_intro(0, 10);
			} else {
				run_for(3);
				CHECK(s_completed.empty());
				PopupManager::dismiss_all();
				run_to_habitat();
			}
			CHECK(TutorialManager::is_complete_chain("TutorialIntro"));
			CHECK(Toaster::IsUnlocked());
			PopupManager::dismiss_all();
			check_candy_can_be_bought();
		});
	}
}

TEST_CASE("intro: a game that was saved after the hatch skips the rest of the intro at the next start")
{
	GameFolder folder;
	folder.play([] {
		start_as_newcomer();
		play_intro(0, 2);
		TutorialManager::s_current_tutorial = nullptr; // lets the game save, as it may during the hatch
		run_for(1);
	});
	folder.play([] {
		start_as_newcomer();
		run_until([] { return Main::IsGamePlayable(); });
		REQUIRE(AnimalManager::NumAnimals() == 1);
		run_for(3);
		CHECK(TutorialManager::is_complete_chain("TutorialIntro"));
		CHECK_FALSE(current_step().starts_with("TutorialIntro"));
		CHECK(s_completed.empty());
		CHECK(Toaster::IsUnlocked());
	});
}
