// A new player gets from the first egg to the second habitat by touches alone.
#include "engine/core/loop.h"
#include "engine/ui/touch/button.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/base/scene_helpers.h"
#include "game/board/candy_box.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/widget_board_socket.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/ui/screen_player_level_up.h"
#include "game/enums/currency_source.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/screens/widget_scrollable_map.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/support/touch.h"

#include <filesystem>
#include <fstream>

using namespace egg_fixture;

static double now() { return engine::Loop::current().time().now; }
static bool has_second_habitat() { return HabitatManager::get_num_animals(HabitatType::DesertCactus) > 0; }

static engine::Vec2 place_of(const Ptr<BoardObject>& object)
{
	return Player::place_of(HUD::Bottom()->get_widget_board_socket(object)->object());
}

// Returns false if no visible button calls the action.
static bool tap_button(Piece piece, std::string_view action)
{
	if (!find_button(piece, action)) return false;
	tap(piece, action, 0);
	return true;
}

// Taps the furthest habitat's island, or first scrolls it towards the middle.
static void play_on_map()
{
	for (auto* const island : ScreenManager::get<ScreenMap>()->object().all_in_children<WidgetScrollableMap>(
	         /*with_inactive=*/false)) {
		if (island->HabitatType() != HabitatManager::FurthestAcquired()) continue;
		const float y = Player::place_of(island->object()).y;
		if (std::abs(y) < 350) return void(tap_button(*island, "on_habitat_click"));
		return Player::drag({0, 0}, {0, y > 0 ? -300.f : 300.f});
	}
}

static bool feed()
{
	HabitatManager::Animals animals = HabitatManager::get_animals(HabitatManager::ActiveHabitatType());
	std::ranges::stable_sort(animals, {}, &Animal::SecondsRemainingFeedBoost);
	for (const Ptr<Animal>& animal : animals) {
		const Ptr<Candy> candy =
		    animal->FeedGoal() > 0 ? BoardManager::find_candy_max(animal->FeedGoal()) : nullptr;
		if (!candy) continue;
		Player::press(place_of(candy));
		Player::move(Player::place_of(habitat_test::socket(animal->SocketIndex()).object()), 10);
		run_for(0.3);
		Player::release();
		return true;
	}
	return false;
}

static void play_on_board()
{
	if (PlayerManager::IsPendingLevelUp())
		return void(tap_button(*HUD::Bottom(), "on_player_level_up_click"));
	if (HabitatManager::ActiveHabitatType() != HabitatManager::FurthestAcquired())
		return void(tap_button(*HUD::Bottom(), "on_map_click"));
	if (const Ptr<Egg> egg = BoardManager::get_egg()) return Player::click(place_of(egg));
	if (feed()) return;
	if (const auto [a, b] = BoardManager::find_merge_pair(); a && b)
		return Player::drag(place_of(a), place_of(b));
	if (const Ptr<CandyBox> box = BoardManager::get_candy_box()) return Player::click(place_of(box));
	engine::SceneObject& quick_buy = *HUD::Bottom()->TransformWidgetQuickBuy();
	if (!tap_button(*HUD::Bottom()->object().in_children<WidgetProductCandyQuickBuy>(), "on_max_click"))
		Player::click(quick_buy);
}

static void make_move()
{
	if (ScreenManager::is_active<ScreenPlayerLevelUp>())
		Player::click(engine::Vec2{0, -500});
	else if (PopupManager::is_any_active() || !ScreenManager::is_home_active())
		Player::tap(engine::Key::Escape);
	else if (ScreenManager::is_idle<ScreenMap>())
		play_on_map();
	else if (ScreenHabitat::IsScreenIdle() && !UIManager::IsInputLocked())
		play_on_board();
	run_for(0.6);
}

// Every claimed step of the track stands for one egg: its reward, or the first egg of the habitat that it
// paid for. That egg has either hatched or still waits. Only the first egg of an empty habitat may be yet to
// come.
static void check_eggs_add_up()
{
	const Ptr<MetaObjective> track = EggManager::ActiveMetaObjective();
	const int64_t num_claimed = std::ranges::count_if(
	    track->Objectives(), [&](const auto& step) { return track->is_reward_claimed(step); });
	const int32_t num_waiting =
	    EggManager::NumEggs() + QueueManager::NumEgg() + int(bool(BoardManager::get_egg_box()));
	const bool is_first_egg_due =
	    num_waiting == 0 && HabitatManager::get_num_animals(HabitatManager::FurthestAcquired()) == 0;
	CHECK(Statistics::get_num_eggs_hatched() + num_waiting + int(is_first_egg_due) == num_claimed);
	CHECK(AnimalManager::NumAnimals() <= Statistics::get_num_eggs_hatched());
}

TEST_CASE("by touch alone, a new player completes the first habitat and opens the second")
{
	GameFolder().play([] {
		engine::Random::global().set_seed(1);
		run_until([] { return Main::IsGamePlayable(); });
		while (!has_second_habitat() && now() < 3600) make_move();
		MESSAGE("second habitat after ", int(now() / 60), " minutes, at level ", PlayerManager::Level());
		CHECK(has_second_habitat());
		CHECK(HabitatManager::get_progress_percent(HabitatType::GrasslandMeadow) == 1);
		check_eggs_add_up();
	});
}

// The player is handed most points, so that the kills fall around the claims, hatches and the acquisition.
TEST_CASE("a game that is killed at random moments neither loses an egg nor gives it twice")
{
	GameFolder folder;
	const std::string done = folder.path() + "/done";
	for (uint32_t launch = 1; !std::filesystem::exists(done); ++launch) {
		CAPTURE(launch);
		REQUIRE(launch < 80);
		folder.play_and_kill([&] {
			engine::Random::global().set_seed(launch);
			run_until([] { return Main::IsGamePlayable(); });
			check_eggs_add_up();
			if (has_second_habitat()) return void(std::ofstream(done));

			engine::Random random(launch);
			for (int32_t moves = random.range(5, 14); moves > 0; --moves) {
				make_move();
				PlayerManager::set_Level(EggManager::PlayerLevelRequirement());
				if (AnimalManager::NumAnimals() == 0 ||
				    HabitatManager::is_acquirable(HabitatType::DesertCactus))
					continue;
				HabitatManager::add_habitat_points(100, CurrencySource::AnimalFeed);
				if (!HabitatManager::ActiveObjective())
					EggManager::add_egg_points(100, CurrencySource::AnimalFeed);
			}
			Player::step(random.range(0, 40));
			if (random.range(0, 2) == 0) Main::save();
			SaveSystem::finish_writing();
		});
	}
}
