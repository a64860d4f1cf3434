#include "engine/content/mistakes.h"
#include "engine/core/content_folder.h"
#include "engine/input/input.h"
#include "engine/input/text_entry.h"
#include "engine/render/atlas.h"
#include "engine/render/camera.h"
#include "engine/render/draw_list.h"
#include "engine/render/look.h"
#include "engine/render/particles.h"
#include "engine/render/pictures.h"
#include "engine/render/screen.h"
#include "engine/render/sprite_cache.h"
#include "engine/render/text_layout.h"
#include "engine/system/languages.h"
#include "engine/system/preferences.h"
#include "tests/engine/system/scratch.h"
#include "tests/support/failed_checks.h"
#include "tests/support/no_threads.h"

#include <SDL.h>
#include <cstdio>
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <limits>
#include <memory>
#include <numbers>
#include <thread>

using namespace engine;

static Image plain_image(const Color& color)
{
	Image image;
	image.is_shape = true;
	image.shape.fill = image.shape.fill_end = color;
	return image;
}

static const Image RED = plain_image({1, 0, 0, 1}), GREEN = plain_image({0, 1, 0, 1});

// Draws a frame with these lists. Returns the colour at `place`, which is in view units, as 0xRRGGBB.
static uint32_t drawn_at(Screen& screen, std::initializer_list<const DrawList*> lists, Vec2 place)
{
	screen.begin_frame();
	for (const DrawList* list : lists) screen.draw(*list);
	screen.end_frame();
	const Vec2 point = View::main().to_screen(place);
	return screen.pixel(int(point.x), int(View::main().window().y - point.y));
}

TEST_CASE("Draw lists are drawn in the order of their queues, clipped and faded")
{
	Screen screen(360, 640);
	DrawList below, above;
	for (DrawList* list : {&below, &above}) list->begin(screen);
	below.image(&GREEN, {}, {400, 400});
	above.image(&RED, {}, {400, 400});
	below.queue = 1;
	above.queue = 2;
	CHECK(drawn_at(screen, {&above, &below}, {150, 150}) == 0xFF0000);
	CHECK(screen.draw_calls() == 1);

	above.is_clipped = true;
	above.clip = {-200, -200, 200, 400}; // its left half
	CHECK(drawn_at(screen, {&above, &below}, {150, 150}) == 0x00FF00);
	CHECK(drawn_at(screen, {&above, &below}, {-150, 150}) == 0xFF0000);
	above.clip = {};
	CHECK(drawn_at(screen, {&above, &below}, {-150, 150}) == 0x00FF00);

	above.is_clipped = false;
	above.alpha = 0.5f;
	const uint32_t mixed = drawn_at(screen, {&above, &below}, {150, 150});
	CHECK((mixed >> 16) == doctest::Approx(128).epsilon(0.02));
	CHECK((mixed >> 8 & 255) == doctest::Approx(128).epsilon(0.02));
}

// A data folder without preferences: no window has been opened and left before.
struct NewPlayer : DataFolder {
	NewPlayer() { Preferences::clear(); }
};

static uint32_t pixel_in_window(const Screen& screen, Vec2 place)
{
	const Vec2 point = View::main().to_screen(place);
	const SDL_Rect area{int(point.x), int(View::main().window().y - point.y), 1, 1};
	uint32_t color = 0;
	CHECK(SDL_RenderReadPixels(screen.renderer(), &area, SDL_PIXELFORMAT_ARGB8888, &color, 4) == 0);
	return color & 0xFFFFFF;
}

static void draw_large_shapes()
{
	setenv("SDL_VIDEODRIVER", "offscreen", 1); // OpenGL without a display
	Screen screen("Test", 360, 640);
	const Image blue_veil = plain_image({0, 0, 1, 0.5f});
	DrawList below, above;
	for (DrawList* list : {&below, &above}) list->begin(screen);
	below.image(&GREEN, {}, {700, 700});
	below.image(&RED, {}, {60, 60});
	above.image(&RED, {}, {600, 600});
	above.image(&GREEN, {.position = {-200, 0}}, {60, 60});
	above.image(&blue_veil, {.position = {0, -200}}, {600, 200});
	above.is_clipped = true;
	above.clip = {-360, -640, 360, 1280}; // the left half
	screen.begin_frame();
	screen.draw(below);
	screen.draw(above);
	screen.hand_over();
	CHECK(pixel_in_window(screen, {-100, 100}) == 0xFF0000);
	CHECK(pixel_in_window(screen, {-10, 10}) == 0xFF0000);
	CHECK(pixel_in_window(screen, {-200, 0}) == 0x00FF00);
	const uint32_t veiled = pixel_in_window(screen, {-100, -200}); // half red, half blue
	CHECK((veiled >> 16) > 0x70);
	CHECK((veiled & 0xFF) > 0x70);
	CHECK(pixel_in_window(screen, {10, 10}) == 0xFF0000); // the small square below
	CHECK(pixel_in_window(screen, {100, 100}) == 0x00FF00);
	CHECK(pixel_in_window(screen, {355, 600}) == 0x000000);
}

TEST_CASE("In a window, a large plain shape hides only what is below it and within its clip")
{
	const NewPlayer player;
	std::fflush(nullptr);
	// OpenGL keeps memory until its process ends, which would count as a leak of the test.
	CHECK(in_new_process(player.path, [] {
		draw_large_shapes();
		std::fflush(nullptr);
		return failed_checks() == 0;
	}));
}

TEST_CASE("An image drawn in part shows only the wanted side or sector")
{
	Screen screen(720, 1280);
	struct Case {
		Part part;
		Vec2 inside, outside;
	};
	const Case cases[] = {
	    {{0.3f, Part::Left}, {-50, 0}, {0, 0}},         {{0.3f, Part::Right}, {50, 0}, {0, 0}},
	    {{0.3f, Part::Bottom}, {0, -50}, {0, 0}},       {{0.3f, Part::Top}, {0, 50}, {0, 0}},
	    {{0.3f, Part::Pie}, {40, 20}, {-20, -40}},      {{0.7f, Part::Pie}, {-20, -40}, {-20, 40}},
	    {{0.3f, Part::Pie, true}, {-40, 20}, {40, 20}},
	};
	for (const Case& c : cases) {
		DrawList list;
		list.begin(screen);
		list.image(&RED, {}, {120, 120}, {}, c.part);
		CHECK(drawn_at(screen, {&list}, c.inside) == 0xFF0000);
		CHECK(drawn_at(screen, {&list}, c.outside) == 0);
	}
}

TEST_CASE("A shape that is scaled, turned or leaning is drawn without gaps")
{
	Screen screen(720, 1280);
	Image card = RED;
	card.shape.radius = 40;
	for (const Place& place :
	     {Place{{}, {0.87f, 0.87f}}, Place{{}, {1, 1}, 17}, Place{{}, {1, 1}, 10, 1, -10}}) {
		DrawList list;
		list.begin(screen);
		list.image(&card, place, {300, 300});
		drawn_at(screen, {&list}, {});
		int gaps = 0;
		for (int y = -100; y <= 100; ++y)
			for (int x = -100; x <= 100; ++x) gaps += screen.pixel(360 + x, 640 + y) != 0xFF0000;
		CHECK(gaps == 0);
		// This point near the upper right corner lies inside only if a lean makes the sides upright again.
		CHECK((screen.pixel(360 + 140, 640 - 100) == 0xFF0000) == (place.lean != 0));
	}
}

TEST_CASE("A blurred shadow and a glow fade outwards evenly, without darker lines")
{
	Screen screen(720, 1280);
	for (const float blur : {0.f, 17.f, 24.f, 50.f})
		for (const float scale : {1.f, 0.87f}) {
			CAPTURE(blur);
			CAPTURE(scale);
			Image light = plain_image({1, 0, 0, blur == 0 ? 1.f : 0.f});
			light.shape.is_glow = blur == 0;
			light.shape.radius = 30;
			light.shape.shadow.color = {1, 0, 0, 1};
			light.shape.shadow_blur = blur;
			DrawList list;
			list.begin(screen);
			list.image(&light, Place{{}, {scale, scale}}, {301, 301});
			CHECK((drawn_at(screen, {&list}, {}) >> 16) > 240);
			const auto red = [&](int x, int y) { return int(screen.pixel(360 + x, 640 + y) >> 16); };
			int dips = 0;
			for (int i = -250; i < 250; ++i) {
				dips += red(i, 20) + 4 < std::min(red(i - 2, 20), red(i + 2, 20));
				dips += red(20, i) + 4 < std::min(red(20, i - 2), red(20, i + 2));
			}
			CHECK(dips == 0);
		}
}

TEST_CASE("A dye changes a glyph's hue and keeps its differences in brightness")
{
	Sprite sprite;
	sprite.layers.push_back({.glyph = "🐅", .tint = {}, .dye = {0, 0, 1, 1}, .move = {}});
	uint32_t darkest = 255, lightest = 0;
	int warm = 0;
	for (const uint32_t color : make_sprite(sprite, 64).colors) {
		if (color >> 24 < 255) continue;
		warm += (color >> 16 & 255) > (color & 255);
		darkest = std::min(darkest, color & 255);
		lightest = std::max(lightest, color & 255);
	}
	CHECK(warm == 0);
	CHECK(lightest - darkest > 80);
}

TEST_CASE("An outline surrounds what is solid, and neither surrounds nor colours steam")
{
	Sprite sprite;
	for (const float alpha : {1.f, 0.5f})
		sprite.layers.push_back({.glyph = "⚫",
		                         .tint = {1, 1, 1, alpha},
		                         .is_silhouette = true,
		                         .size = 0.3f,
		                         .move = {alpha == 1 ? 0.25f : -0.25f, 0}});
	sprite.outline = {1, 0, 0, 1};
	sprite.outline_size = 0.04f;
	for (const int size : {64, 300}) { // shrunk and enlarged
		const Pixels picture = make_sprite(sprite, size);
		int red_left = 0, red_right = 0;
		for (int y = 0; y < picture.height; ++y)
			for (int x = 0; x < picture.width; ++x)
				if (const uint32_t color = picture.at(x, y); color >> 24 > 64 && (color & 255) < 200)
					++(x < picture.width / 2 ? red_left : red_right);
		CHECK(red_left == 0);
		CHECK(red_right > size);
	}
}

TEST_CASE("The atlas texture grows without moving its pictures, and is emptied when it can grow no more")
{
	Screen screen(100, 100);
	Atlas atlas(screen.renderer(), 1, 256);
	const int generation = atlas.generation();
	const Atlas::Region first = atlas.corner(50, 50);
	for (int size = 51; atlas.size() == 256; size++) atlas.corner(float(size), float(size));
	CHECK(atlas.size() == 512);
	CHECK(atlas.generation() == generation);
	const Atlas::Region& again = atlas.corner(50, 50);
	CHECK(again.x == first.x);
	CHECK(again.y == first.y);

	int size = 1000;
	while (atlas.corner(float(size), float(size)).width > 0) size++;
	CHECK(atlas.size() == 4096);
	atlas.make_room();
	CHECK(atlas.generation() != generation);
	CHECK(atlas.corner(float(size), float(size)).width == float(size));
}

TEST_CASE("Draw lists are kept while the window is being resized, and are stale once its size has settled")
{
	const NewPlayer player;
	setenv("SDL_VIDEODRIVER", "dummy", 1);
	Screen screen("test", 360, 640);
	DrawList list;
	CHECK(list.is_stale(screen));
	list.begin(screen);
	SDL_SetWindowSize(screen.window(), 720, 1280);
	for (SDL_Event event; screen.next_event(event);) {}
	screen.begin_frame();
	CHECK(View::main().scale() == 1);
	CHECK_FALSE(list.is_stale(screen));
	SDL_Delay(250);
	screen.begin_frame();
	CHECK(list.is_stale(screen));
}

// Lets the window's size settle.
static void settle(Screen& screen)
{
	for (SDL_Event event; screen.next_event(event);) Input::current().take(event);
	SDL_Delay(250);
	screen.begin_frame();
}

static void press(Screen& screen, SDL_Keycode code, uint16_t modifiers = 0)
{
	SDL_Event key{}, resize{};
	key.type = SDL_KEYDOWN;
	key.key.windowID = SDL_GetWindowID(screen.window());
	key.key.keysym = {SDL_SCANCODE_UNKNOWN, code, modifiers, 0};
	SDL_PushEvent(&key);
	resize.type = SDL_WINDOWEVENT; // The dummy display leaves a full screen's size as it is.
	resize.window.event = SDL_WINDOWEVENT_SIZE_CHANGED;
	SDL_PushEvent(&resize);
	settle(screen);
}

TEST_CASE("A window opens as the player left the last one: in its size, and full screen")
{
	const NewPlayer player;
	setenv("SDL_VIDEODRIVER", "dummy", 1);
	std::unique_ptr<Screen> screen;
	const auto open = [&] {
		screen.reset();
		screen = std::make_unique<Screen>("test", 270, 480);
	};
	const auto is_full = [&] { return bool(SDL_GetWindowFlags(screen->window()) & SDL_WINDOW_FULLSCREEN); };
	open();
	SDL_SetWindowSize(screen->window(), 330, 500);
	settle(*screen);
	SDL_SetWindowSize(screen->window(), 1024, 768); // fills the display, as the desktop's own command does
	settle(*screen);

	open();
	CHECK(View::main().window() == Vec2{330, 500});
	press(*screen, SDLK_F11);
	CHECK(is_full());

	open();
	CHECK(is_full());
	const TextEntry name("Zoé");
	press(*screen, SDLK_RETURN, KMOD_LALT);
	Input::current().update();
	CHECK_FALSE(is_full());
	CHECK(name.status() == TextEntry::Status::Visible);
}

TEST_CASE("A damaged place of the last window does no harm")
{
	using Limits = std::numeric_limits<float>;
	const struct {
		float width, height; // in proportion to the display's shorter side
		int display, state;
	} cases[] = {{0.5f, 1e30f, 0, 0},
	             {7, 0.8f, 0, 0},
	             {-1, -1, 0, 0},
	             {Limits::quiet_NaN(), 0.8f, 0, 0},
	             {Limits::infinity(), Limits::infinity(), 0, 0},
	             {0, 0, 99, 0},
	             {0, 0, -99, 0},
	             {0, 0, 0, SDL_WINDOW_FULLSCREEN}};
	setenv("SDL_VIDEODRIVER", "dummy", 1);
	for (const auto& c : cases) {
		CAPTURE(c.width);
		CAPTURE(c.display);
		const NewPlayer player;
		Preferences::set_float("Window::Width", c.width);
		Preferences::set_float("Window::Height", c.height);
		Preferences::set_int("Window::Display", c.display);
		Preferences::set_int("Window::State", c.state);
		const Screen screen("test", 270, 480);
		CHECK(View::main().window() == Vec2{270, 480});
		CHECK_FALSE(bool(SDL_GetWindowFlags(screen.window()) & SDL_WINDOW_FULLSCREEN));
	}
}

TEST_CASE("No window opens where SDL reaches no display")
{
	unsetenv("SDL_VIDEODRIVER");
	SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen"); // SDL's own choice where it finds no display
	CHECK_THROWS_AS(Screen("test", 360, 640), std::runtime_error);
	SDL_SetHint(SDL_HINT_VIDEODRIVER, nullptr);
}

TEST_CASE("Points are converted between a camera's world, the screen and another camera")
{
	const View view({1000, 1280});
	const Camera ui;
	CHECK(ui.world_to_screen({0, 1, 0}, view) == Vec3{500, 1280, 0});
	CHECK(ui.screen_to_world({500, 0, 0}, view) == Vec3{0, -1, 0});

	Camera world;
	world.position = {3, 2, -10};
	world.rotation = Quaternion::from_euler({10, 20, 0});
	world.field_of_view = 40;
	const Vec3 animal{1, 2, 5};
	const Vec3 back = world.screen_to_world(world.world_to_screen(animal, view), view);
	CHECK((back - animal).length() < 0.001f);
	const Vec3 label = convert(animal, world, ui);
	CHECK((ui.world_to_screen(label, view).xy() - world.world_to_screen(animal, view).xy()).length() < 0.01f);
}

TEST_CASE("An image drawn from a stamp has the same vertices as one drawn directly")
{
	Screen screen(720, 1280);
	Image disc = plain_image({1, 0.5f, 0, 1});
	disc.shape.corner = Shape::Corner::Round;
	disc.shape.fill_end = {0, 0, 1, 1};
	const Place place{.position = {40, -90}, .scale = {1.5f, 0.7f}, .turn = 30, .detail = 2, .lean = 10};
	const Color tint{0.5f, 1, 1, 0.4f};
	const auto draw = [&](auto&& add) {
		DrawList list;
		list.begin(screen);
		add(list);
		CHECK(list.count() == 1);
		drawn_at(screen, {&list}, {});
		return screen.vertices();
	};
	const auto whole = draw([&](DrawList& list) { list.image(&disc, place, {80, 60}, tint); });
	const auto stamped = draw([&](DrawList& list) {
		const Stamp stamp = list.make_stamp(&disc, {80, 60}, place.detail);
		list.image(stamp, place, tint);
	});
	REQUIRE_FALSE(whole.empty());
	REQUIRE(stamped.size() == whole.size());
	for (size_t i = 0; i < whole.size(); ++i) {
		CHECK(stamped[i].x == doctest::Approx(whole[i].x));
		CHECK(stamped[i].y == doctest::Approx(whole[i].y));
		for (int shift = 0; shift < 32; shift += 8)
			CHECK(std::abs(int(stamped[i].color >> shift & 255) - int(whole[i].color >> shift & 255)) <= 1);
	}
}

TEST_CASE("Particles set to a time equal those that were advanced to it, and can stop and play again")
{
	Effect effect;
	effect.burst = 3;
	effect.rate = 10;
	effect.delay = 0.5f;
	effect.life = {0.4f, 0.4f};
	Particles stepped(&effect), set(&effect);
	stepped.play();
	for (int i = 0; i < 75; i++) stepped.advance(0.01f);
	set.set_time(0.75f);
	CHECK(stepped.count() == set.count());
	CHECK(set.count() == 6);
	stepped.stop();
	stepped.advance(0.1f);
	CHECK(stepped.is_playing());
	stepped.advance(1);
	CHECK_FALSE(stepped.is_playing());
	stepped.play();
	stepped.advance(0.75f);
	CHECK(stepped.count() == set.count());
}

TEST_CASE("A settled effect has as many particles at its start as ever after")
{
	Effect snow;
	snow.rate = 10;
	snow.life = {2, 2};
	snow.is_looping = snow.is_settled = true;
	Particles particles(&snow);
	particles.play();
	for (int i = 0; i < 50; i++) {
		CHECK(particles.count() == doctest::Approx(20).epsilon(0.06));
		particles.advance(0.1f);
	}
	particles.set_time(200'000); // after two days, on a fast display
	for (int i = 0; i < 240; i++) particles.advance(1 / 240.f);
	CHECK(particles.time() == 200'001);
}

TEST_CASE("The game's look files have no mistakes, and mistakes in others are reported with file and line")
{
	CHECK(Look::main().find_image("coin"));
	CHECK(content_mistakes() == std::vector<std::string>());

	const auto folder =
	    std::filesystem::temp_directory_path() / ("look" + std::to_string(SDL_GetPerformanceCounter()));
	std::filesystem::create_directories(folder / "shapes");
	std::ofstream(folder / "shapes/a.xml")
	    << "<look>\n<shape name=\"a\" fill=\"gren\"/>\n<shape name=\"a\"/>\n"
	       "<shape name=\"b\" radus=\"3\"/>\n<box/>\n<text name=\"t\" size=\"5oo\"/>\n"
	       "<shape name=\"c\" border=\"white 0,5\"/></look>";
	std::ofstream(folder / "shapes/b.xml") << "<look>\n<shape></look>";
	Look look;
	forget_content_mistakes();
	set_content_folder(folder);
	look.load();
	std::filesystem::remove_all(folder);
	const std::vector<std::string> expected{
	    "shapes/b.xml:2: this closing tag fits no open element: one above may lack its own end, as in />",
	    "shapes/a.xml:6: size needs numbers, as in 0.5",
	    "shapes/a.xml:2: there is no color gren",
	    "shapes/a.xml:3: a exists twice",
	    "shapes/a.xml:4: shape has no attribute radus",
	    "shapes/a.xml:7: border needs a color and a number, as in white 0.5",
	    "shapes/a.xml:5: there is no element box here"};
	CHECK(content_mistakes() == expected);
	CHECK(look.image("a") == look.find_image("a"));
	CHECK(look.image("nothing")->name == "missing");
}

TEST_CASE("The software renderer draws a large disc with a gradient completely")
{
	Screen screen(1440, 2560);
	Image disc = RED;
	disc.shape.corner = Shape::Corner::Oval;
	disc.shape.fill_end = {1, 0, 1, 1};
	DrawList list;
	list.begin(screen);
	// The renderer's texture coordinates overflow sooner when they are large, so other corners take the
	// atlas's first places.
	Image filler = GREEN;
	filler.shape.corner = Shape::Corner::Oval;
	for (float size = 580; size < 610; size += 6) list.image(&filler, {}, {size, size});
	list.image(&disc, {}, {620, 620});
	drawn_at(screen, {&list}, {});
	int num_wrong = 0;
	for (int y = -600; y <= 600; y += 40)
		for (int x = -600; x <= 600; x += 40) {
			const bool is_red = screen.pixel(720 + x, 1280 + y) >> 16 > 240;
			const int squared = x * x + y * y;
			num_wrong += is_red ? squared > 630 * 630 : squared < 610 * 610;
		}
	CHECK(num_wrong == 0);
}

TEST_CASE("An enlarged sprite keeps sharp edges")
{
	Sprite disc;
	disc.layers.emplace_back().glyph = "🔴";
	const Pixels picture = make_sprite(disc, 544);
	int num_soft = 0;
	for (int x = 0; x < picture.width / 2; x++) {
		const uint32_t alpha = picture.at(x, picture.height / 2) >> 24;
		num_soft += alpha > 16 && alpha < 240;
	}
	CHECK((picture.at(picture.width / 2, picture.height / 2) >> 24) == 255);
	CHECK(num_soft <= 4); // pixels; plain stretching blurs the edge over 6 or more
}

TEST_CASE("A sprite has a coarse stand-in until its picture is made, which then survives emptying the atlas")
{
	Screen screen(400, 400);
	Atlas& atlas = screen.atlas();
	atlas.make_sprites_in_background();
	const Image& tiger = *Look::main().image("SpriteAnimal_Tiger");
	const auto wait_for_sprites = [&] {
		while (atlas.sprite_cache()->is_busy()) std::this_thread::yield(), screen.begin_frame();
	};

	DrawList list;
	list.begin(screen);
	list.image(&tiger, {}, {100, 100});
	CHECK_FALSE(list.is_stale(screen));
	wait_for_sprites();
	CHECK(list.is_stale(screen));

	const float stand_in = atlas.sprite(tiger, 300).width;
	CHECK(stand_in > 0);
	CHECK(stand_in < 100);
	wait_for_sprites();
	atlas.empty(atlas.scale());
	const int stand_ins = atlas.num_stand_ins();
	CHECK(atlas.sprite(tiger, 300).width == 302);
	CHECK(atlas.num_stand_ins() == stand_ins);
}

TEST_CASE("Where no thread can be started, a sprite is composed when it is first drawn")
{
	const NoThreads no_threads;
	Screen screen(400, 400);
	screen.atlas().make_sprites_in_background();
	CHECK(screen.atlas().sprite(*Look::main().image("SpriteAnimal_Tiger"), 300).width == 302);
}

TEST_CASE("A sprite that keeps being drawn stays cached while others pass through the cache")
{
	Screen screen(400, 400);
	Atlas& atlas = screen.atlas();
	atlas.make_sprites_in_background();
	const Image& tiger = *Look::main().image("SpriteAnimal_Tiger");
	Image blank;
	for (size_t bytes = 0; bytes <= SpriteCache::DEFAULT_BUDGET + (4 << 20); bytes += 700 * 700 * 4) {
		atlas.sprite(tiger, 64);
		blank.number--;
		Atlas::prefetch(blank, 700 / atlas.scale());
		while (atlas.sprite_cache()->is_busy()) std::this_thread::yield(), screen.begin_frame();
	}
	atlas.empty(atlas.scale());
	CHECK(atlas.sprite(tiger, 64).width == 66);
}

TEST_CASE("The sprite cache drops the least recently used pictures to stay within its budget")
{
	constexpr size_t BUDGET = 40'000; // two pictures of about 64 pixels
	SpriteCache cache(BUDGET);
	const Image& tiger = *Look::main().image("SpriteAnimal_Tiger");
	for (const int size : {62, 63, 64}) {
		cache.find(tiger, 62);
		cache.request(tiger, size, SpriteCache::Priority::Ahead);
		while (!cache.collect()) std::this_thread::yield();
	}
	CHECK(cache.bytes() <= BUDGET);
	CHECK(cache.find(tiger, 62));
	CHECK_FALSE(cache.find(tiger, 63));
	CHECK(cache.nearest_size(tiger, 63) == 64);
}

TEST_CASE("The picture of a rounded corner covers the area of a quarter ellipse")
{
	for (const Vec2 radius : {Vec2{6, 6}, {12.25f, 5.5f}, {700, 90}, {8, 300}})
		for (const int margin : {0, 1}) {
			CAPTURE(radius.x);
			CAPTURE(margin);
			const Pixels corner = make_corner(radius.x, radius.y, margin);
			double covered = 0;
			for (const uint32_t color : corner.colors) covered += (color >> 24) / 255.0;
			const double box = (corner.width - margin) * (corner.height - margin);
			const double outside = radius.x * radius.y * (1 - std::numbers::pi / 4);
			CHECK(box - covered == doctest::Approx(outside).epsilon(0.02));
		}
}

TEST_CASE("A comma stands at the lower left in simplified Chinese, and in the middle in traditional Chinese")
{
	Screen screen(360, 640);
	TextStyle style;
	style.size = 200;
	const auto draws_at = [&](const char* language, Vec2 place) {
		set_player_language(language);
		const TextLayout comma("，", &style);
		DrawList list;
		list.begin(screen);
		list.text(comma, {});
		return drawn_at(screen, {&list}, place) != 0;
	};
	constexpr Vec2 LOWER_LEFT{-70, -70}, MIDDLE{0, 0};
	CHECK(draws_at("zh-Hans", LOWER_LEFT));
	CHECK_FALSE(draws_at("zh-Hans", MIDDLE));
	CHECK(draws_at("zh-Hant", MIDDLE));
	CHECK_FALSE(draws_at("zh-Hant", LOWER_LEFT));
	set_player_language("en");
}
