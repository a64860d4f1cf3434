// What can be seen of widgets in the end.
#include "engine/core/content_folder.h"
#include "engine/core/loop.h"
#include "engine/render/atlas.h"
#include "engine/render/draw_list.h"
#include "engine/render/screen.h"
#include "engine/render/sprite_cache.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/sprite.h"

#include <doctest/doctest.h>

#include <filesystem>
#include <thread>

using namespace engine;

TEST_CASE("the screen follows every change of panels and widgets")
{
	set_content_folder(std::filesystem::path(content_folder()).parent_path().string() +
	                   "/tests/engine/ui/files");
	Screen screen(720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	root.set_screen(&screen);
	const auto add = [&](const char* picture, int depth) -> UISprite& {
		UIPanel& panel = root.object().add_child("Panel").add<UIPanel>();
		panel.set_depth(depth);
		panel.set_size({200, 200});
		UISprite& sprite = panel.object().add_child("Sprite").add<UISprite>();
		sprite.set_sprite_name(picture);
		return sprite;
	};
	UISprite &red = add("red", 10), &blue = add("blue", 20);
	const auto color_at = [&](float x, float y) {
		Loop::current().step(0.02f);
		return screen.pixel(int(360 + x), int(640 - y));
	};
	constexpr uint32_t RED = 0xFF0000, BLUE = 0x0000FF, NOTHING = 0;
	CHECK(color_at(10, 10) == BLUE);

	red.panel()->set_depth(30);
	CHECK(color_at(10, 10) == RED);
	red.set_render_queue(blue.render_queue() - 1);
	CHECK(color_at(10, 10) == BLUE);
	red.set_render_queue(-1);
	CHECK(color_at(10, 10) == RED);

	red.object().set_position({200, 0});
	CHECK(color_at(10, 10) == BLUE);
	CHECK(color_at(210, 10) == RED);
	red.panel()->set_clipping(true);
	CHECK(color_at(210, 10) == NOTHING);
	red.panel()->set_clip_offset({200, 0});
	CHECK(color_at(210, 10) == RED);

	red.panel()->set_alpha(0.5f);
	CHECK((color_at(210, 10) >> 16) == doctest::Approx(0x80).epsilon(0.02));
	red.set_alpha(0.5f);
	CHECK((color_at(210, 10) >> 16) == doctest::Approx(0x40).epsilon(0.03));

	red.set_alpha(1);
	red.object().set_parent(
	    blue.panel()->object()); // covers the blue one there, and leaves clip and alpha behind
	CHECK(color_at(210, 10) == RED);
	red.object().set_position({});
	CHECK(color_at(10, 10) == RED);
	red.object().set_sibling_index(0);
	CHECK(color_at(10, 10) == BLUE);
	blue.object().set_active(false);
	CHECK(color_at(10, 10) == RED);
	red.object().destroy();
	color_at(0, 0);
	CHECK(color_at(10, 10) == NOTHING);
}

TEST_CASE("a resting sprite with a render queue of its own appears when its picture has been made")
{
	Screen screen(720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	root.set_screen(&screen);
	UIPanel& panel = root.object().add_child("Panel").add<UIPanel>();
	UISprite& sprite = panel.object().add_child("Sprite").add<UISprite>();
	sprite.set_size({300, 300});
	sprite.set_sprite_name("SpriteAnimal_Tiger");
	sprite.set_render_queue(panel.first_queue() + 1);
	screen.atlas().make_sprites_in_background(); // only now, so that nothing is prefetched
	Loop::current().step(0.02f);
	REQUIRE(screen.vertices().empty());

	while (screen.atlas().sprite_cache()->is_busy()) std::this_thread::yield(), screen.begin_frame();
	Loop::current().step(0.02f);
	CHECK_FALSE(screen.vertices().empty());
}

TEST_CASE("a text with many new letters is spread over frames, and ends up whole")
{
	Screen screen(720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	root.set_screen(&screen);
	screen.atlas().make_sprites_in_background();
	UIPanel& panel = root.object().add_child("Panel").add<UIPanel>();
	for (int frame = 0; frame < 2; ++frame) Loop::current().step(0.02f);
	const std::string letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
	UILabel& label = panel.object().add_child("Label").add<UILabel>();
	label.set_style("plain");
	label.set_size({2000, 100});
	label.set_text(letters);
	Loop::current().step(0.02f);
	CHECK(screen.vertices().size() == 4 * Atlas::NEW_LETTERS_A_FRAME);
	Loop::current().step(0.02f);
	CHECK(screen.vertices().size() == 4 * letters.size());
}

TEST_CASE("a panel's drawing order follows plain objects that are reordered or moved to another panel")
{
	UIRoot& root = UIRoot::make(Loop::current().root());
	UIPanel& panel = root.object().add_child("Panel").add<UIPanel>();
	UIPanel& other = root.object().add_child("Other").add<UIPanel>();
	UIWidget& first = panel.object().add_child("Holder").add_child("First").add<UIWidget>();
	UIWidget& second = panel.object().add_child("Second").add<UIWidget>();
	using Widgets = std::vector<UIWidget*>;
	REQUIRE(panel.widgets() == Widgets{&panel, &first, &second});
	REQUIRE(other.widgets().size() == 1);
	first.object().parent()->set_sibling_index(1);
	CHECK(panel.widgets() == Widgets{&panel, &second, &first});
	first.object().parent()->set_parent(other.object());
	CHECK(panel.widgets() == Widgets{&panel, &second});
	CHECK(other.widgets() == Widgets{&other, &first});
}
