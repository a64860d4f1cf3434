// A full habitat at its most crowded, as pixels: how much of each animal the player still sees.
#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "game/habitat_ui/habitat/flyoff_text_up_maturation.h"
#include "tests/game/habitat_ui/habitat_fixture.h"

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

TEST_CASE("habitat: no request, clock or text of earnings covers an animal's face")
{
	GameFolder().play([] {
		engine::Random::global().set_seed(1);
		constexpr int NUM_ANIMALS = 5;
		stock(HabitatType::DesertCactus, NUM_ANIMALS); // Two of them are as tall as an animal can be.
		visit(HabitatType::DesertCactus);
		shown<WidgetHabitatComplete>()->on_dismiss_click();
		for (int i = 0; i < NUM_ANIMALS; ++i) socket(i).Animal()->feed(put_candy(9));
		run_for(10); // Meals and rolls end.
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
