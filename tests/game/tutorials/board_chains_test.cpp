#include "engine/core/loop.h"
#include "engine/ui/sprite.h"
#include "game/board/ui/widget_candy_sell.h"
#include "game/economy/player/player_manager.h"
#include "game/tutorials/chains/tutorial_candy_sell.h"
#include "game/tutorials/hints/widget_hint.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/touch.h"

using namespace tutorial_test;

namespace {

// A meadow with one animal that wants a candy of level 2.
struct Situation {
	const char* step;
	int32_t player_level;
	std::vector<int32_t> candies;
};

void arrange(const Situation& situation)
{
	start_with_only(TutorialManager::get_chain_name(situation.step), situation.player_level);
	habitat_test::start_in_meadow(1);
	for (const int32_t level : situation.candies)
		BoardManager::create_candy(CandyManager::get_definition(level), CandySource::Tutorial);
}

size_t num_candies() { return BoardManager::get_candy().size(); }

WidgetHint& wait_for_hint()
{
	run_until([] { return TutorialManager::is_hint_active(); }, 90);
	run_for(0.5);
	return *TutorialManager::SceneObject()->in_children<WidgetHint>(/*with_inactive=*/false);
}

struct Reminder {
	const char* step;
	const char* hint;
	std::vector<int32_t> candies;
	size_t num_candies_after; // after the gesture
	int32_t level_carried;    // of the candy that the hand drags; 0 for a tap
};

const Reminder REMINDERS[] = {
    {"TutorialMerge_00", "WidgetHintMerge", {1, 1}, 1, 1},
    {"TutorialFeed_00", "WidgetHintFeed", {1, 2}, 1, 2},
    {"TutorialQuickBuy_00", "WidgetHintQuickBuy", {1}, 2, 0},
    {"TutorialCandySell_00", "WidgetHintCandySell", {1, 3, 4, 5}, 3, 1},
};

} // namespace

TEST_CASE("tutorial chains: the gesture that a reminder shows works, and a hint replaces it next time")
{
	for (const Reminder& reminder : REMINDERS) {
		INFO(std::string(reminder.step));
		GameFolder().play([&] {
			arrange({reminder.step, 3, reminder.candies});
			hungry_animal()->assign_feed_goal(reminder.candies.size() == 4 ? 6 : 2);
			wait_for_step(reminder.step, 70);
			play_step(reminder.step);
			CHECK(darkness() == 0); // The result of the gesture is in view.
			CHECK(num_candies() == reminder.num_candies_after);
			CHECK(TutorialManager::is_complete(reminder.step));

			run_for(5);
			hungry_animal()->assign_feed_goal(reminder.candies.size() == 4 ? 6 : 2);
			for (const Ptr<Candy>& candy : BoardManager::get_candy()) BoardManager::remove(candy);
			for (const int32_t level : reminder.candies)
				BoardManager::create_candy(CandyManager::get_definition(level), CandySource::Tutorial);
			WidgetHint& hint = wait_for_hint();
			shoot(reminder.hint);
			CHECK(hint.class_name() == reminder.hint);
			CHECK_FALSE(TutorialManager::is_any_active());
			run_for(2); // A wandering animal walks back to its socket.
			const size_t num_gifts = num_candies() - reminder.candies.size(); // received while waiting
			if (reminder.level_carried > 0) {
				const auto carried = hint.TransformPrompt()->in_children<engine::UISprite>();
				CHECK(carried->sprite_name() ==
				      CandyManager::get_definition(reminder.level_carried)->SpriteName());
				const auto [from, to] = way_of(*hint.TransformPrompt());
				Player::drag(from, to, 40);
			} else {
				Player::click(*hint.TransformPrompt());
			}
			CHECK_FALSE(TutorialManager::is_hint_active());
			CHECK(num_candies() == reminder.num_candies_after + num_gifts);
		});
	}
}

TEST_CASE("tutorial chains: before hints are unlocked, an ignored reminder frees its candy and returns")
{
	GameFolder().play([] {
		arrange({"TutorialFeed_00", 1, {2}});
		engine::find_field(*TutorialManager::Data(), "m_player_level_requirement_hint").as<int32_t>() = 2;
		wait_for_step("TutorialFeed_00", 25);
		const Ptr<Candy> candy = BoardManager::find<Candy>();
		CHECK_FALSE(candy->CanMove());
		CHECK_FALSE(habitat_test::model(0).object().active_self());
		Player::tap(engine::Key::Escape);
		run_for(28);
		CHECK(current_step().empty());
		CHECK((candy->CanMove() && candy->CanFeed() && candy->CanMerge() && candy->CanSell()));
		CHECK(habitat_test::model(0).object().active_self());
		CHECK_FALSE(TutorialManager::is_complete("TutorialFeed_00"));
		play_step("TutorialFeed_00");
		CHECK(num_candies() == 0);
	});
}

TEST_CASE(
    "tutorial chains: a reminder to merge or to sell outlives quick taps, and frees its candy when ignored")
{
	for (const Reminder& reminder : {REMINDERS[0], REMINDERS[3]}) {
		INFO(std::string(reminder.step));
		GameFolder().play([&] {
			arrange({reminder.step, 3, reminder.candies});
			hungry_animal()->assign_feed_goal(9);
			run_until([] { return !current_step().empty(); }, 70);
			run_for(0.2);
			tap_beside_hand(); // meant for the game
			wait_for_step(reminder.step, 1);
			const Ptr<Candy> candy = BoardManager::find_candy_min();
			CHECK_FALSE(candy->CanMove());
			Player::tap(engine::Key::Escape);
			run_for(1);
			CHECK(current_step().empty());
			CHECK((candy->CanMove() && candy->CanFeed() && candy->CanMerge() && candy->CanSell()));
		});
	}
}

TEST_CASE("tutorial chains: the reminder to merge ends when its second candy is fed to an animal")
{
	GameFolder().play([] {
		arrange({"TutorialMerge_00", 3, {2, 2}});
		wait_for_step("TutorialMerge_00", 90);
		const Ptr<Candy> second = BoardManager::get_candy().at(1);
		Player::drag(Player::place_of(HUD::Bottom()->get_widget_candy(second)->object()),
		             Player::place_of(habitat_test::socket(0).object()), 20);
		run_for(0.5);
		CHECK_FALSE(BoardManager::is_consumable(second));
		CHECK(current_step().empty());
	});
}

TEST_CASE("tutorial chains: a popup that opens right after a step is above the step's dimmer")
{
	GameFolder().play([] {
		arrange({"TutorialMerge_00", 3, {2, 2}});
		wait_for_step("TutorialMerge_00", 90);
		play_step("TutorialMerge_00");
		Player::tap(engine::Key::Escape);
		tap(wait_for<PopupQuitGame>(), "on_dismiss_click", 0.5);
		CHECK_FALSE(PopupManager::is_any_active());
	});
}

TEST_CASE("tutorial chains: the reminder to buy a candy, and its hint, end when boxes fill the board")
{
	for (const bool is_hint : {false, true}) {
		CAPTURE(is_hint);
		GameFolder().play([=] {
			arrange({"TutorialQuickBuy_00", 3, {1, 3, 4}});
			hungry_animal()->assign_feed_goal(9);
			if (is_hint) TutorialManager::skip("TutorialQuickBuy_00");
			run_until([=] { return is_hint ? TutorialManager::is_hint_active() : !current_step().empty(); },
			          90);
			CandyManager::set_IsSpawnReady(true);
			run_until([] { return !BoardManager::has_empty_socket(); }, 5);
			run_for(1.5);
			CHECK(current_step().empty());
			CHECK_FALSE(TutorialManager::is_hint_active());
		});
	}
}

TEST_CASE("tutorial chains: a hint disappears when its candy does, or when the game pauses")
{
	GameFolder().play([] {
		arrange({"TutorialMerge_00", 3, {1, 1, 1}});
		TutorialManager::skip("TutorialMerge_00");
		wait_for_hint();
		BoardManager::remove(BoardManager::find<Candy>());
		Player::step(2);
		CHECK_FALSE(TutorialManager::is_hint_active());
		wait_for_hint();
		engine::Loop::current().pause(true);
		CHECK_FALSE(TutorialManager::is_hint_active());
		engine::Loop::current().pause(false);
	});
}

TEST_CASE("tutorial chains: an animal that walks to where a hint points stops with the hint, and wanders on")
{
	GameFolder().play([] {
		arrange({"TutorialFeed_00", 3, {2}});
		TutorialManager::skip("TutorialFeed_00");
		const auto place = [] { return habitat_test::model(0).Position().x; };
		const auto wait_for_hint_from_afar = [&] {
			run_until([] { return TutorialManager::is_hint_active(); }, 90);
			return std::abs(place() - habitat_test::socket(0).object().world_position().x) > 0.1f;
		};
		while (!wait_for_hint_from_afar()) tap_beside_hand();
		tap_beside_hand();
		const float left_at = place();
		run_for(0.5);
		CHECK(place() == left_at);
		run_until([&] { return place() != left_at; });
		CHECK(habitat_test::model(0).is_playing(AnimationType::Walk));
	});
}

TEST_CASE("tutorial chains: the plus button raises the quick-buy level and goes back into its row")
{
	GameFolder().play([] {
		arrange({"TutorialQuickBuyIncrement_00", 5, {}});
		auto& step = static_cast<TutorialInteraction&>(wait_for_step("TutorialQuickBuyIncrement_00"));
		const engine::Ref<engine::SceneObject> button = step.TransformTarget();
		const engine::Vec2 place = Player::place_of(*button);
		play_step("TutorialQuickBuyIncrement_00");
		run_for(3);
		CHECK(CandyManager::QuickBuy() == 2);
		CHECK(button->is_within(*HUD::Bottom()->TransformWidgetQuickBuy()));
		CHECK((Player::place_of(*button) - place).length() < 1);
		CHECK(current_step().empty());
	});
}

TEST_CASE("tutorial chains: the egg objective's chain starts again unless its second step was completed")
{
	GameFolder folder;
	folder.play([] {
		arrange({"TutorialEggObjective_00", 2, {2}});
		play_step("TutorialEggObjective_00");
		CHECK(num_candies() == 0);
		wait_for_step("TutorialEggObjective_01");
		CHECK(TutorialManager::is_complete("TutorialEggObjective_00"));
		TutorialManager::s_current_tutorial = nullptr; // lets the game save when it quits
	});
	folder.play([] {
		start_with_tutorials();
		habitat_test::visit();
		CHECK_FALSE(TutorialManager::is_complete("TutorialEggObjective_00"));
		hungry_animal()->assign_feed_goal(2);
		habitat_test::put_candy(2);
		play_step("TutorialEggObjective_00");
		play_step("TutorialEggObjective_01");
		CHECK(TutorialManager::is_complete_chain("TutorialEggObjective"));
	});
}
