// The habitat screen as a player uses it: feeding, moving, tapping, and leaving at awkward moments.
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/touch/button.h"
#include "game/animals/animal_definition.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/board/ui/widget_board.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_item.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/habitat/flyoff_animal_info.h"
#include "game/habitat_ui/habitat/flyoff_text_up_maturation.h"
#include "game/habitat_ui/habitat/widget_animal_bubble.h"
#include "game/habitat_ui/habitat/widget_animal_feed_boost.h"
#include "game/habitat_ui/habitat/widget_animal_radial.h"
#include "game/habitat_ui/habitat/widget_habitat_socket_overlay.h"
#include "game/habitat_ui/world/world_object_habitat.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/flyoffs/keep_in_view.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/toasts/toaster.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/touch.h"

#include <set>

using namespace habitat_test;

static void uncover(ScreenHabitat& covered)
{
	covered.resurrect(UISource::ScreenManagerResurrect);
	Player::step(2);
	wait_for_habitat();
}

static void clear_candies()
{
	while (const Ptr<Candy> candy = BoardManager::find_candy_min()) BoardManager::remove(candy);
}

TEST_CASE("habitat: a candy dragged onto an animal is eaten, and the next request appears")
{
	GameFolder().play([] {
		start_in_meadow();
		const Ptr<Animal> animal = socket(1).Animal();
		const Ptr<Candy> candy = put_candy(2);
		const float normal_height = model(0).object().find("body")->world().scale.y;
		hold_over_socket(candy, 1);
		CHECK(ScreenHabitat::IsFeedMode());
		CHECK(model(1).is_playing(AnimationType::FeedWait));
		CHECK(model(1).object().find("body")->world().scale.y > normal_height * 1.2f);
		CHECK(socket(1).object().in_children<WidgetAnimalFeedBoost>()->SecondsRemaining() > 0);
		CHECK(socket(0).object().in_children<WidgetAnimalFeedBoost>()->SecondsRemaining() == 0);

		Player::release();
		CHECK_FALSE(ScreenHabitat::IsFeedMode());
		CHECK_FALSE(BoardManager::is_consumable(candy));
		CHECK(animal->IsFeedBoostActive());
		run_for(0.5);
		CHECK(model(1).is_playing(AnimationType::Celebrate));
		CHECK(shown_feed_goal(1) == 0);

		run_until([] { return socket(1).IsBubblePlayingRandom(); }, 3);
		// A tap during the roll neither opens the menu nor cuts the roll short.
		Player::click(model(1).object());
		CHECK_FALSE(shown<WidgetAnimalRadial>());
		CHECK(socket(1).IsBubblePlayingRandom());
		check_sockets_show_the_save();
		CHECK(shown<WidgetAnimalFeedBoost>()->Animal() == animal);
	});
}

TEST_CASE("habitat: between a meal and the next request an animal refuses a candy, and then takes it")
{
	GameFolder().play([] {
		start_in_meadow(1);
		const Ptr<Candy> meal = put_candy(2), next = put_candy(6);
		hold_over_socket(meal, 0);
		Player::release();
		hold_over_socket(next, 0);
		REQUIRE(socket(0).Animal()->FeedGoal() == -1);
		CHECK(socket(0).object().find("display_candy_invalid")->active_self());
		CHECK_FALSE(model(0).is_playing(AnimationType::FeedWait));

		run_until([] { return model(0).is_playing(AnimationType::FeedWait); }, 10);
		run_for(0.5);
		CHECK_FALSE(socket(0).object().find("display_candy_invalid")->active_self());
		Player::release();
		CHECK_FALSE(BoardManager::is_consumable(next));
	});
}

TEST_CASE("habitat: leaving during a meal, or before the next request, loses no request")
{
	const auto feed = [](int index) {
		hold_over_socket(put_candy(std::max(2, socket(index).Animal()->FeedGoal())), index);
		Player::release();
	};
	for (const double seconds : {0.0, 1.6, 4.0}) { // after the candy was dropped
		CAPTURE(seconds);
		GameFolder folder;
		folder.play([&] {
			start_in_meadow();
			feed(1);
			run_for(seconds);
			ScreenManager::show<ScreenMap>({UISource::DebugMenu});
			run_for(1);
			CHECK(HabitatManager::get_animal(1)->FeedGoal() > 0);
			visit();
			check_sockets_show_the_save();
			feed(0);
			run_for(seconds);
		});
		folder.play([] {
			visit();
			check_sockets_show_the_save();
		});
	}
}

TEST_CASE("habitat: an animal that leapt for joy when the player left stands still on the player's return")
{
	GameFolder().play([] {
		start_in_meadow(1);
		const engine::SceneObject& body = *model(0).object().find("body");
		hold_over_socket(put_candy(2), 0);
		Player::release();
		run_until([&] { return model(0).is_playing(AnimationType::Celebrate) && body.position().y > 15; }, 3);
		ScreenManager::show<ScreenMap>({UISource::DebugMenu});
		run_for(1);
		REQUIRE_FALSE(body.active_in_hierarchy());
		ScreenManager::show<ScreenHabitat>({HabitatType::Invalid, UISource::DebugMenu});
		run_until([&] { return body.active_in_hierarchy(); });
		for (int frame = 0; frame < 30; ++frame) {
			CHECK(std::abs(body.position().y) < 1);
			CHECK(body.scale().y > 0.95f);
			Player::step();
		}
	});
}

TEST_CASE("habitat: an animal that looks back turns without becoming a thin strip")
{
	GameFolder().play([] {
		start_in_meadow(1);
		const Ptr<Candy> candy = put_candy(2);
		const engine::SceneObject& body = *model(0).object().find("body");
		const auto turn = [&](float side, double seconds = 600) {
			run_until([&] { return body.scale().x * side > 0 || std::abs(body.scale().x) < 0.7f; }, seconds);
			CHECK(std::abs(body.scale().x) >= 0.7f);
		};
		turn(-1);
		turn(1);
		turn(-1);
		run_for(0.3);
		Player::press(HUD::Bottom()->get_widget_candy(candy)->object());
		Player::move({0, 0}, 2);
		turn(1, 0.3); // to the candy
	});
}

TEST_CASE("habitat: a candy that is too low, or dropped beside the animals, returns to its cell")
{
	GameFolder().play([] {
		start_in_meadow();
		for (const auto [level, index] : {std::pair{1, 1}, std::pair{2, 3}}) { // Socket 3 is empty.
			const Ptr<Candy> candy = put_candy(level);
			const engine::Vec2 cell = Player::place_of(HUD::Bottom()->get_widget_candy(candy)->object());
			hold_over_socket(candy, index);
			CHECK(socket(1).is_active<WidgetHabitatSocketOverlay>());
			CHECK_FALSE(socket(3).is_active<WidgetHabitatSocketOverlay>());
			CHECK(socket(1).object().find("display_candy_invalid")->active_self() == (level == 1));
			CHECK(model(1).is_playing(AnimationType::FeedWait) == (level == 2));
			Player::release();
			run_for(1);
			REQUIRE(BoardManager::is_consumable(candy));
			CHECK((Player::place_of(HUD::Bottom()->get_widget_candy(candy)->object()) - cell).length() < 1);
			CHECK(socket(1).Animal()->FeedGoal() == 2);
			CHECK_FALSE(socket(1).is_active<WidgetHabitatSocketOverlay>());
		}
	});
}

// Puts an idle animal on its row, that many view units right of the view's middle.
static void place_animal(int index, float x)
{
	model(index).stop_pathing();
	const engine::Vec3 place = model(index).LocalPosition();
	model(index).set_LocalPosition({x - Player::place_of(socket(index).object()).x, place.y, place.z});
}

// Takes half a second from the board to that place in the front row, as a quick player does.
static void hurry_to(const Ptr<Candy>& candy, float x)
{
	Player::press(HUD::Bottom()->get_widget_candy(candy)->object());
	Player::move({x, Player::place_of(socket(0).object()).y}, 30);
}

TEST_CASE("habitat: a quick candy feeds the animal that it was aimed at, though feed mode has called it away")
{
	GameFolder().play([] {
		start_in_meadow(1);
		const struct {
			int32_t level;
			bool is_celebrating; // Then it sets out two seconds later.
			double seconds;      // for which the candy is held over the place where the animal was
			bool is_reached;
		} cases[] = {
		    {1, false, 0.4, true}, {2, false, 1.2, false}, {2, true, 1.2, true}, {2, false, 0.4, true}};
		const engine::SceneObject& body = *model(0).object().find("body");
		const float normal_height = body.world().scale.y;
		for (const auto& [level, is_celebrating, seconds, is_reached] : cases) {
			CAPTURE(level);
			CAPTURE(seconds);
			socket(0).Animal()->assign_feed_goal(2);
			const Ptr<Candy> candy = put_candy(level);
			run_until([] { return !socket(0).IsBubblePlayingRandom(); }, 10);
			place_animal(0, 200);
			if (is_celebrating) model(0).play_animation(AnimationType::Celebrate);
			hurry_to(candy, 200);
			run_for(seconds);
			const bool is_eaten = is_reached && level == 2;
			CHECK((body.world().scale.y > normal_height * 1.15f) == is_eaten); // It grows if it will eat.
			Player::release();
			Player::step(2);
			CHECK(BoardManager::is_consumable(candy) != is_eaten);
			engine::SceneObject& texts = *FlyoffManager::get_transform(FlyoffDepth::UI);
			CHECK(bool(mentions(texts, "It wants a bigger candy!")) == (is_reached && level == 1));
			run_for(5); // A meal ends.
			clear_candies();
		}
	});
}

TEST_CASE("habitat: a candy that leaves the board and is dropped within one frame feeds the animal")
{
	GameFolder().play([] {
		start_in_meadow(1);
		const Ptr<Candy> candy = put_candy(2);
		Player::press(HUD::Bottom()->get_widget_candy(candy)->object());
		engine::Input::current().move(Player::place_of(model(0).object()));
		Player::release();
		CHECK_FALSE(BoardManager::is_consumable(candy));
		CHECK_FALSE(ScreenHabitat::IsFeedMode());
		run_for(1);
		CHECK_FALSE(socket(0).is_active<WidgetHabitatSocketOverlay>());
	});
}

TEST_CASE("habitat: a quick candy goes to the hungry animal that stood nearest, also on another's place")
{
	GameFolder().play([] {
		start_in_meadow(2);
		const float place_of_wolf = Player::place_of(socket(1).object()).x;
		const struct {
			float tiger, wolf, candy; // view units
			bool has_wolf_eaten;      // just before
			int eater;
		} cases[] = {{200, place_of_wolf, 200, false, 0},
		             {place_of_wolf + 40, 200, place_of_wolf + 40, false, 0},
		             {150, 290, 240, false, 1},
		             {150, 290, 240, true, 0}};
		for (const auto& [tiger, wolf, place, has_wolf_eaten, eater] : cases) {
			CAPTURE(place);
			CAPTURE(has_wolf_eaten);
			for (int index : {0, 1}) socket(index).Animal()->assign_feed_goal(2);
			run_until([] { return !socket(0).IsBubblePlayingRandom() && !socket(1).IsBubblePlayingRandom(); },
			          10);
			const Ptr<Candy> meal = put_candy(2), candy = put_candy(2);
			place_animal(0, tiger);
			place_animal(1, wolf);
			if (has_wolf_eaten) REQUIRE(socket(1).Animal()->feed(meal));
			hurry_to(candy, place);
			Player::release();
			CHECK_FALSE(BoardManager::is_consumable(candy));
			CHECK((socket(0).Animal()->FeedGoal() < 1) == (eater == 0));
			CHECK((socket(1).Animal()->FeedGoal() < 1) == (eater == 1 || has_wolf_eaten));
			run_for(6);
			clear_candies();
		}
	});
}

TEST_CASE("habitat: dropped animals swap, move or return, and keep their sockets after a restart")
{
	GameFolder folder;
	const auto check_order = [] {
		CHECK(socket(0).Animal()->AnimalType() == AnimalType::HorseArabian);
		CHECK_FALSE(socket(1).Animal());
		CHECK(socket(2).Animal()->AnimalType() == AnimalType::Tiger);
		CHECK(socket(3).Animal()->AnimalType() == AnimalType::WolfGrey);
		check_sockets_show_the_save();
	};
	folder.play([&] {
		start_in_meadow();
		const engine::Vec2 sky{0, 420};
		const std::pair<int, engine::Vec2> drags[] = {
		    {0, Player::place_of(socket(2).object())}, {1, Player::place_of(socket(3).object())}, {2, sky}};
		for (const auto& [index, place] : drags) {
			hold_animal_over(index, place);
			CHECK(ScreenHabitat::IsMoveMode());
			Player::release();
			CHECK_FALSE(ScreenHabitat::IsMoveMode());
			run_for(0.5);
		}
		check_order();
	});
	folder.play([&] {
		visit();
		check_order();
	});
}

TEST_CASE("habitat: a quick player moves one animal after the other, whatever they are doing")
{
	GameFolder().play([] {
		start_in_meadow();
		const std::function<void()> beginnings[] = {
		    [] { model(0).play_animation(AnimationType::Celebrate); },
		    [] { REQUIRE(socket(0).Animal()->feed(put_candy(2))); },
		    [] { Player::click(model(0).object()); }, // It opens the animal's menu.
		    [] { run_until([] { return model(0).is_playing(AnimationType::Walk); }, 30); }};
		for (const auto& begin : beginnings) {
			begin();
			for (const auto& [from, to] : {std::pair{0, 2}, {2, 1}, {1, 3}, {3, 0}}) {
				CAPTURE(from);
				const Ptr<Animal> animal = socket(from).Animal();
				Player::press(model(from).object());
				Player::move(Player::place_of(socket(to).object()), 5);
				Player::release();
				CHECK(animal->SocketIndex() == to);
			}
			CHECK_FALSE(shown<WidgetAnimalRadial>());
			check_sockets_show_the_save();
		}
	});
}

TEST_CASE("habitat: animals wander inside their range, each at its own pace")
{
	GameFolder().play([] {
		start_in_meadow();
		const float min_x = screen().PathingNodes().front()->world_position().x - 0.001f;
		const float max_x = screen().PathingNodes().back()->world_position().x + 0.001f;
		std::set<int> walkers;
		std::set<AnimationType> variations;
		bool is_inside = true;
		for (int step = 0; step < 400; ++step) {
			run_for(0.1);
			for (int index = 0; index < 3; ++index) {
				is_inside &= model(index).Position().x >= min_x && model(index).Position().x <= max_x;
				if (std::abs(model(index).LocalPosition().x) > 20) walkers.insert(index);
				for (int type = 20; type <= 23; ++type)
					if (model(index).is_playing(AnimationType(type))) variations.insert(AnimationType(type));
			}
		}
		CHECK(is_inside);
		CHECK(walkers.size() == 3);
		CHECK(variations.size() >= 2);
	});
}

TEST_CASE("habitat: the feed hint shows the animal with the highest request that the board can meet")
{
	GameFolder().play([] {
		stock(HabitatType::GrasslandMeadow, 3, /*feed_goal=*/4);
		HabitatManager::get_animal(0)->assign_feed_goal(9);
		visit();
		clear_candies();
		const Ptr<Candy> candy = put_candy(5);
		screen().wait_to_show_animal_to_feed();
		run_until([&] { return WidgetAnimalBubble::is_active(candy); }, 4);
		run_for(0.5);
		// The horse and the wolf request the same, but the horse is rarer.
		for (int index = 0; index < 3; ++index)
			CHECK(socket(index).is_active<WidgetAnimalBubble>() == (index == 2));
		const auto glow = [&] { return HUD::Bottom()->get_widget_candy(candy)->object().find("feed_glow"); };
		CHECK(glow()->active_self());

		socket(2).remove_widget_animal_bubble();
		CHECK_FALSE(glow()->active_self());
		CHECK(WidgetAnimalBubble::SecondsRemaining() == doctest::Approx(3).epsilon(0.05));
		BoardManager::remove(candy);
		run_for(4);
		CHECK_FALSE(shown<WidgetAnimalBubble>());
	});
}

TEST_CASE("habitat: the hint to feed a new animal covers its request")
{
	GameFolder().play([] {
		start_in_meadow(0);
		clear_candies();
		const Ptr<Animal> animal = AnimalManager::create_animal(AnimalType::WolfGrey, AnimalSource::Debug);
		run_until([&] { return shown_feed_goal(animal->SocketIndex()) > 0; }, 10);
		put_candy(12);
		screen().wait_to_show_animal_to_feed();
		run_until([] { return bool(shown<WidgetAnimalBubble>()); }, 8);
		run_for(0.5);
		const WidgetAnimalBubble* const bubble = shown<WidgetAnimalBubble>();
		REQUIRE(bubble);
		for (const auto* const goal : screen().object().all_in_children<WidgetAnimalFeedGoal>())
			CHECK(goal->object().sibling_index() < bubble->object().sibling_index());
	});
}

TEST_CASE("habitat: a tap opens the animal's menu inside the view, and a tap beside it closes it")
{
	GameFolder().play([] {
		stock(HabitatType::DesertCactus, 4);
		visit(HabitatType::DesertCactus);
		Player::click(model(0).object());
		run_for(0.4);
		const WidgetAnimalRadial* const radial = shown<WidgetAnimalRadial>();
		REQUIRE(radial);
		CHECK(radial->Animal() == socket(0).Animal());
		CHECK(Player::place_of(radial->object()).x > Player::place_of(model(0).object()).x);
		Player::click({-200, 380}); // clear of the toasts
		run_for(0.4);
		CHECK_FALSE(shown<WidgetAnimalRadial>());
		run_until([] { return model(1).is_playing(AnimationType::Walk); }, 30);

		Player::click(model(3).object()); // Above the back row is the objective.
		run_for(0.4);
		const engine::Vec2 card = Player::place_of(shown<WidgetAnimalRadial>()->object());
		CHECK(card.y < Player::place_of(model(3).object()).y);
		Player::click({-200, 380});
		run_for(0.4);

		Player::click(model(2).object());
		run_for(0.4);
		tap(shown<WidgetAnimalRadial>(), "on_info_click");
		run_until([] { return ScreenManager::is_idle<ScreenAnimalInfo>(); }, 2);
	});
}

TEST_CASE(
    "habitat: an animal's menu replaces the hint to feed it, and a new candy or a dragged one closes it")
{
	GameFolder().play([] {
		start_in_meadow(1);
		const Ptr<Candy> candy = put_candy(5);
		screen().wait_to_show_animal_to_feed();
		run_until([] { return bool(shown<WidgetAnimalBubble>()); }, 8);
		const auto open_menu = [] {
			Player::click(model(0).object());
			run_for(0.4);
			return shown<WidgetAnimalRadial>();
		};
		CHECK(open_menu());
		CHECK_FALSE(shown<WidgetAnimalBubble>());
		put_candy(1);
		CHECK_FALSE(shown<WidgetAnimalRadial>());
		CHECK(open_menu());
		Player::press(HUD::Bottom()->get_widget_candy(candy)->object());
		Player::move(Player::place_of(HUD::Bottom()->get_widget_candy(candy)->object()) + engine::Vec2{30, 0},
		             5);
		run_for(0.4);
		CHECK_FALSE(shown<WidgetAnimalRadial>());
		Player::release();
	});
}

TEST_CASE("habitat: an animal's menu closes when the player leaves the screen or the habitat")
{
	GameFolder().play([] {
		stock(HabitatType::DesertCactus, 0);
		start_in_meadow();
		for (const bool is_by_map : {true, false}) {
			CAPTURE(is_by_map);
			Player::click(model(0).object());
			run_for(0.4);
			const engine::Ref radial = shown<WidgetAnimalRadial>();
			REQUIRE(radial);
			if (is_by_map)
				ScreenManager::show<ScreenMap>({UISource::DebugMenu});
			else
				HabitatManager::set_active_habitat(HabitatType::DesertCactus);
			Player::step(3);
			CHECK_FALSE(radial->object().active_self());
			if (is_by_map) visit();
		}
	});
}

TEST_CASE("habitat: earnings rise from an animal, and a meal sends points to the egg track")
{
	GameFolder().play([] {
		stock(HabitatType::GrasslandMeadow, 1);
		PlayerManager::set_Level(10);
		visit();
		const auto text = [] {
			return FlyoffManager::get_transform(FlyoffDepth::World)
			    ->in_children<FlyoffTextUpMaturation>(false);
		};
		run_until([&] { return bool(text()); }, 5);
		CHECK(text()->object().in_children<engine::UILabel>()->text().starts_with("+$"));
		CHECK_FALSE(FlyoffManager::is_active<FlyoffTextUpMaturationFeedBoost>(FlyoffDepth::World));

		hold_over_socket(put_candy(2), 0);
		Player::release();
		CHECK(FlyoffManager::is_active(CurrencyType::EggPoint, FlyoffDepth::UI));
		run_until(
		    [] { return FlyoffManager::is_active<FlyoffTextUpMaturationFeedBoost>(FlyoffDepth::World); }, 5);

		CHECK(FlyoffManager::show_flyoff(AnimalType::Peacock, 0, &socket(0), &socket(2)) > 0);
		const auto card = FlyoffManager::get_transform(FlyoffDepth::UI)->in_children<FlyoffAnimalInfo>(false);
		CHECK(card->object().in_children<WidgetAnimalInfo>()->AnimalType() == AnimalType::Peacock);
	});
}

TEST_CASE("habitat: earnings paid while the loading picture fades do not fly to the edge of the view")
{
	GameFolder().play([] {
		start_in_meadow(1);
		stock(HabitatType::DesertCactus, 1);
		visit(HabitatType::DesertCactus);
		ScreenManager::show<ScreenHabitat>({HabitatType::GrasslandMeadow, UISource::DebugMenu});
		run_until([] { return ScreenHabitat::IsScreenIdle(); });
		while (UIManager::IsLoading()) {
			socket(0).show_flyoff_maturation();
			Player::step(1);
		}
		socket(0).show_flyoff_maturation();
		run_for(0.2);
		const auto texts = FlyoffManager::get_transform(FlyoffDepth::World)
		                       ->all_in_children<KeepInView>(/*with_inactive=*/false);
		CHECK_FALSE(texts.empty());
		for (const KeepInView* const text : texts)
			CHECK(text->object().world_position().y < model(0).Top().y);
	});
}

TEST_CASE("habitat: a full habitat is celebrated until the player closes the celebration")
{
	GameFolder folder;
	folder.play([] {
		start_in_meadow();
		CHECK_FALSE(shown<WidgetHabitatComplete>());
		AnimalManager::create_animal(AnimalType::Peacock, AnimalSource::Debug);
		run_until([] { return shown<WidgetHabitatComplete>(); }, 2);
		const auto* const call = SoundManager::get_sound(SoundTypeAnimal::Feline_Tiger_Celebrate);
		const double time_of_call = call->LastPlayTime();
		run_for(1);
		CHECK(model(0).is_playing(AnimationType::Celebrate));
		CHECK(call->LastPlayTime() == time_of_call); // It calls once.
		run_for(1);
		CHECK_FALSE(HUD::is_visible()); // The celebration arrives over it.
		run_for(1);
		CHECK(HUD::is_visible());
		CHECK(Toaster::is_ui_busy(ToastSide::Right)); // It has the place of these toasts.
		CHECK_FALSE(Toaster::is_ui_busy(ToastSide::Left));
		CHECK_FALSE(Toaster::is_ui_busy(ToastSide::Top));

		tap(HUD::Bottom(), "on_map_click", 2);
		tap(HUD::Bottom(), "on_habitat_click", 1);
		REQUIRE(shown<WidgetHabitatComplete>());
		CHECK(HUD::is_visible()); // It has settled already.
	});
	folder.play([] {
		visit();
		REQUIRE(shown<WidgetHabitatComplete>());
		run_for(1); // Its button arrives last.
		const engine::SceneObject& button =
		    find_button(shown<WidgetHabitatComplete>(), "on_dismiss_click")->object();
		for (const auto& request : screen().object().all_in_children<WidgetCandyInfo>(false))
			CHECK(Player::place_of(request->object()).y + 45 < Player::place_of(button).y);

		stock(HabitatType::DesertCactus, 5);
		for (const HabitatType habitat : {HabitatType::DesertCactus, HabitatType::GrasslandMeadow}) {
			tap(HUD::Bottom(), "on_map_click", 2);
			ScreenManager::show<ScreenHabitat>({habitat, UISource::DebugMenu});
			run_until([] { return ScreenHabitat::IsScreenIdle() && shown<WidgetHabitatComplete>(); }, 10);
			run_for(1);
			CHECK(HUD::is_visible() == (habitat == HabitatType::GrasslandMeadow)); // It has settled already.
			run_for(2);
		}
		tap(shown<WidgetHabitatComplete>(), "on_dismiss_click", 0.5);
		CHECK_FALSE(Toaster::is_ui_busy(ToastSide::Right));
		CHECK_FALSE(model(0).is_playing(AnimationType::Celebrate));
		CHECK(SaveSystem::get_bool("WidgetHabitatComplete::IsViewedGrasslandMeadow"));
		screen().populate_widgets();
		CHECK_FALSE(shown<WidgetHabitatComplete>());

		visit(HabitatType::DesertCactus);
		run_for(1);
		tap(shown<WidgetHabitatComplete>(), "on_dismiss_click", 0.5); // The next one has a button, too.
		CHECK(SaveSystem::get_bool("WidgetHabitatComplete::IsViewedDesertCactus"));
	});
}

TEST_CASE("habitat: the celebration of a full habitat is not seen in the next one")
{
	GameFolder().play([] {
		stock(HabitatType::DesertCactus, 1);
		start_in_meadow(4);
		REQUIRE(shown<WidgetHabitatComplete>());
		tap(HUD::Bottom(), "on_map_click", 2);
		ScreenManager::show<ScreenHabitat>({HabitatType::DesertCactus, UISource::DebugMenu});
		run_until([] { return ScreenHabitat::IsScreenIdle(); }, 10); // The loading picture begins to fade.
		CHECK_FALSE(shown<WidgetHabitatComplete>());
	});
}

TEST_CASE("habitat: an empty habitat gets one first egg, and does not show animals of other habitats")
{
	GameFolder().play([] {
		start_in_meadow(1);
		remove_eggs();
		screen().create_first_egg();
		CHECK_FALSE(BoardManager::get_egg());
		stock(HabitatType::DesertCactus, 0);
		BoardManager::create_egg(EggType::Basic_03_05, EggSource::Debug); // cannot hatch in an empty habitat
		visit(HabitatType::DesertCactus);
		const Ptr<Egg> egg = BoardManager::get_egg(EggSource::HabitatFirstEgg);
		REQUIRE(egg);
		const int32_t num_empty = BoardManager::get_num_empty_sockets();
		screen().create_first_egg();
		CHECK(BoardManager::get_num_empty_sockets() == num_empty);
		BoardManager::remove(egg, HabitatType::Invalid);
		BoardManager::create_egg_box(EggType::Basic_01_05, EggSource::Debug); // It counts as an egg.
		screen().create_first_egg();
		CHECK(BoardManager::get_num_empty_sockets() == num_empty);

		AnimalManager::create_animal(AnimalType::WolfGrey, AnimalSource::Debug);
		check_sockets_show_the_save();
	});
}

TEST_CASE("habitat: a load that another screen interrupts leaves no overlay and starts again later")
{
	GameFolder().play([] {
		start_in_meadow();
		stock(HabitatType::DesertCactus, 2);
		ScreenHabitat& habitat = screen();
		for (int frames = 0; frames < 14; ++frames) {
			CAPTURE(frames);
			HabitatManager::set_active_habitat(frames % 2 ? HabitatType::GrasslandMeadow
			                                              : HabitatType::DesertCactus);
			REQUIRE(ScreenHabitat::IsLoading());
			Player::step(frames);
			habitat.tombstone();
			run_for(0.6);
			CHECK_FALSE(ScreenHabitat::IsLoading());
			CHECK_FALSE(UIManager::IsLoading());
			uncover(habitat);
			check_sockets_show_the_save();
		}
		Player::click(model(0).object()); // The pooled models can still be touched.
		CHECK(shown<WidgetAnimalRadial>());
	});
}

TEST_CASE("habitat: a cancelled drag feeds and moves no animal, and the candy glides back")
{
	GameFolder().play([] {
		start_in_meadow();
		const Ptr<Candy> candy = put_candy(2);
		const WidgetCandy& widget = *HUD::Bottom()->get_widget_candy(candy);
		UIManager* const game = UIManager::Data();
		const std::function<void()> interruptions[] = {
		    [] { Player::tap(engine::Key::Escape); },
		    [] { PopupManager::show<PopupQuitGame>({UISource::DebugMenu}); },
		    [=] { UIManager::disable_input(game); },
		    [] { engine::Input::current().cancel(); }}; // as when another window takes the focus
		for (const auto& interrupt : interruptions) {
			for (const bool is_feeding : {true, false}) {
				CAPTURE(&interrupt - interruptions);
				CAPTURE(is_feeding);
				is_feeding ? hold_over_socket(candy, 1)
				           : hold_animal_over(0, Player::place_of(socket(1).object()));
				interrupt();
				Player::step();
				if (is_feeding) CHECK(widget.State() == WidgetBoardObjectState::ReturnToSocket);
				Player::release();
				UIManager::enable_input(game);
				run_for(0.5);
				CHECK(PopupManager::is_any_active() == (&interrupt == &interruptions[1]));
				PopupManager::dismiss_all();
				run_for(1);
				CHECK(widget.State() == WidgetBoardObjectState::Resting);
				CHECK(BoardManager::is_consumable(candy));
				CHECK(socket(0).Animal()->AnimalType() == AnimalType::Tiger);
				check_sockets_show_the_save();
			}
		}
	});
}

TEST_CASE("habitat: another screen that opens during a drag ends the drag without effect")
{
	GameFolder().play([] {
		start_in_meadow();
		ScreenHabitat& habitat = screen();
		const Ptr<Candy> candy = put_candy(2);
		for (const bool is_feeding : {true, false}) {
			is_feeding ? hold_over_socket(candy, 1)
			           : hold_animal_over(0, Player::place_of(socket(1).object()));
			REQUIRE_FALSE(habitat.IsIdle());
			habitat.tombstone();
			Player::release();
			CHECK_FALSE(ScreenHabitat::IsFeedMode());
			CHECK_FALSE(ScreenHabitat::IsMoveMode());
			uncover(habitat);
			run_for(0.5);
			CHECK(BoardManager::is_consumable(candy));
			CHECK(socket(0).Animal()->AnimalType() == AnimalType::Tiger);
			check_sockets_show_the_save();
		}
	});
}

TEST_CASE("habitat: it returns from under another screen together with its board")
{
	GameFolder().play([] {
		start_in_meadow(1);
		const engine::SceneObject& habitat = screen().object();
		const engine::SceneObject& board = HUD::Bottom()->Board()->object();
		open<ScreenAnimalInfo>({HabitatManager::get_animal(0)});
		REQUIRE_FALSE(board.active_in_hierarchy());
		Player::tap(engine::Key::Escape);
		while (!habitat.active_in_hierarchy() || habitat.get<engine::UIPanel>()->alpha() == 0) Player::step();
		CHECK(board.active_in_hierarchy());
	});
}

TEST_CASE("habitat: after a visit to another screen, animals move again and show their evolved species")
{
	GameFolder().play([] {
		stock(HabitatType::MountainPurple, 1);
		visit(HabitatType::MountainPurple);
		ScreenHabitat& habitat = screen();
		habitat.tombstone();
		uncover(habitat);
		run_until([] { return model(0).is_playing(AnimationType::Walk); }, 30);

		habitat.tombstone();
		REQUIRE(HabitatManager::get_animal(0)->evolve(AnimalManager::get_definition(AnimalType::Ibex)));
		uncover(habitat);
		CHECK(model(0).AnimalType() == AnimalType::Ibex);

		// The animal evolves into a species of another habitat, and a new animal takes its socket.
		habitat.tombstone();
		HabitatManager::acquire_habitat(HabitatType::MountainDragon);
		REQUIRE(
		    HabitatManager::get_animal(0)->evolve(AnimalManager::get_definition(AnimalType::MarkhorThunder)));
		AnimalManager::create_animal(AnimalType::EagleBald, AnimalSource::Debug);
		uncover(habitat);
		CHECK(model(0).AnimalType() == AnimalType::EagleBald);
		check_sockets_show_the_save();
	});
}
