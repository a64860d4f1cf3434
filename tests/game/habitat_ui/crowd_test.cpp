// A full habitat at its most crowded, as pixels: how much of each animal the player still sees.
#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/habitat_ui/habitat/flyoff_text_up_maturation.h"
#include "game/hud/toasts/toaster.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/popup_manager.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/festival.h"

using namespace habitat_test;

static constexpr int WIDTH = 360, HEIGHT = 640;

using Picture = std::vector<uint32_t>; // row by row

static Picture take_picture()
{
	static engine::Screen screen(WIDTH, HEIGHT);
	engine::Loop::current().root().in_children<engine::UIRoot>()->draw_frame(screen);
	Picture picture;
	for (int y = 0; y < HEIGHT; ++y)
		for (int x = 0; x < WIDTH; ++x) picture.push_back(screen.pixel(x, y));
	return picture;
}

static bool differ(uint32_t a, uint32_t b)
{
	int distance = 0;
	for (int shift = 0; shift < 24; shift += 8)
		distance += std::abs(int(a >> shift & 0xFF) - int(b >> shift & 0xFF));
	return distance > 30;
}

static void hide(const engine::SceneObject& object)
{
	for (const auto& widget : object.all_in_children<engine::UIWidget>(true)) widget->set_alpha(0);
}

static constexpr int NUM_ANIMALS = 5;

// Fills a habitat with animals, two of which are as tall as an animal can be, and feeds them all.
static void fill_habitat()
{
	engine::Random::global().set_seed(1);
	stock(HabitatType::DesertCactus, NUM_ANIMALS);
	visit(HabitatType::DesertCactus);
	shown<WidgetHabitatComplete>()->on_dismiss_click();
	for (int i = 0; i < NUM_ANIMALS; ++i) socket(i).Animal()->feed(put_candy(9));
	run_for(10); // Meals and rolls end.
}

TEST_CASE("habitat: no request, clock or text of earnings covers an animal's face")
{
	GameFolder().play([] {
		fill_habitat();
		for (int i = 0; i < NUM_ANIMALS; ++i) {
			REQUIRE(shown_feed_goal(i) > 0);
			REQUIRE(socket(i).Animal()->IsFeedBoostActive());
			socket(i).toggle_animal_bubble(CandyManager::get_definition(12), /*is_random_displayed=*/false);
			socket(i).show_flyoff_maturation();
		}
		run_for(0.5);

		take_picture(); // Pictures of a new size are drawn from the second frame on.
		const Picture crowded = take_picture();
		hide(*screen().AttachPointUI());
		for (const auto& text : engine::Loop::current().root().all_in_children<FlyoffTextUpMaturation>())
			hide(text->object());
		Picture before = take_picture();
		CHECK(before != crowded);
		for (int i = 0; i < NUM_ANIMALS; ++i) {
			CAPTURE(i);
			hide(*model(i).object().find("body"));
			const Picture after = take_picture();
			std::vector<size_t> animal;
			for (size_t pixel = 0; pixel < after.size(); ++pixel)
				if (differ(before[pixel], after[pixel])) animal.push_back(pixel);
			REQUIRE(animal.size() > 1000);
			const auto get_covered = [&](size_t count) {
				return double(std::count_if(
				           animal.begin(), animal.begin() + std::ptrdiff_t(count),
				           [&](size_t pixel) { return differ(crowded[pixel], before[pixel]); })) /
				       double(count);
			};
			CHECK(get_covered(animal.size() / 3) < 0.05); // the upper third, with the face
			CHECK(get_covered(animal.size()) < 0.15);
			before = after;
		}
	});
}

struct Area {
	int right = -1;
	int top = HEIGHT;
	int bottom = -1;
};

// Hides the object and returns the part of the picture that it was seen in.
static Area hide_and_find_area(const engine::SceneObject& object)
{
	const Picture before = take_picture();
	hide(object);
	const Picture after = take_picture();
	Area area;
	for (int pixel = 0; pixel < WIDTH * HEIGHT; ++pixel) {
		if (!differ(before[size_t(pixel)], after[size_t(pixel)])) continue;
		area.right = std::max(area.right, pixel % WIDTH);
		area.top = std::min(area.top, pixel / WIDTH);
		area.bottom = pixel / WIDTH;
	}
	REQUIRE(area.bottom > area.top);
	return area;
}

static void merge_two_candies()
{
	const auto [candy, other] = BoardManager::find_merge_pair();
	REQUIRE(candy);
	Player::press(HUD::Bottom()->get_widget_candy(candy)->object());
	Player::move(Player::place_of(HUD::Bottom()->get_widget_candy(other)->object()), 10);
	Player::release();
}

// Animals walk from edge to edge, so whatever lies at their height covers one of them sooner or later.
TEST_CASE("habitat: what a combo earns for the festival is counted clear of the animals and their requests")
{
	GameFolder().play([] {
		start_with_festivals();
		run_until([] { return Main::IsGamePlayable(); });
		unlock_festivals();
		Toaster::set_IsUnlocked(false);
		BoardManager::add_sockets(8);
		fill_habitat();

		for (const int level : {2, 2, 3, 3}) put_candy(level);
		merge_two_candies();
		run_for(1);
		merge_two_candies();
		WidgetCurrency& counter = *HUD::Bottom()->WidgetCurrencyFestival();
		run_until([&] { return counter.IsIdle() && !counter.IsPaused(); }, 10); // Until a balloon lands.
		run_for(0.5);
		const auto text =
		    engine::Loop::current().root().in_children<FlyoffTextUpCurrency>(/*with_inactive=*/false);
		REQUIRE(text);
		take_picture(); // Pictures of a new size are drawn from the second frame on.
		const Area amount = hide_and_find_area(text->object());
		const Area balance = hide_and_find_area(counter.object());
		const Area requests = hide_and_find_area(*screen().AttachPointUI());
		const Area front_animal = hide_and_find_area(*model(0).object().find("body"));
		for (const Area& area : {amount, balance})
			CHECK((area.bottom < requests.top || area.top > front_animal.bottom));

		Player::click(counter.object()); // It lies on the festival's tab, which still opens the festival.
		run_until([] { return ScreenManager::is_active<ScreenFestivalLauncher>(); }, 5);
	});
}

TEST_CASE("shop: the selected tab covers nothing of the festival's counter beside it")
{
	GameFolder().play([] {
		start_with_festivals();
		run_to_habitat();
		unlock_festivals();
		ScreenManager::show<ScreenShop>({UISource::DebugMenu});
		run_for(1);
		PopupManager::dismiss_all();
		CurrencyManager::add_amount(CurrencyType::Festival, 5, CurrencySource::Debug);
		run_for(2);
		take_picture(); // Pictures of a new size are drawn from the second frame on.
		const engine::SceneObject& tab = *HUD::Bottom()->TransformButtonShop();
		const float left_of_tab = Player::place_of(tab).x + tab.get<engine::UIWidget>()->rect().x; // in units
		const Area counter = hide_and_find_area(HUD::Bottom()->WidgetCurrencyFestival()->object());
		CHECK(float(counter.right) > float(WIDTH) / 2 + left_of_tab / 2 + 2);
	});
}
