// The pixels and vertices that panels and widgets draw.
#include "engine/content/builder.h"
#include "engine/content/document.h"
#include "engine/core/content_folder.h"
#include "engine/core/loop.h"
#include "engine/core/random.h"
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
#include <tuple>
#include <vector>

using namespace engine;

static void use_test_content()
{
	set_content_folder(std::filesystem::path(content_folder()).parent_path() / "tests/engine/ui/files");
}

TEST_CASE("every change to a panel or a sprite shows in the next frame")
{
	use_test_content();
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
	// In the panel of the blue sprite, the red one lies above it and is neither clipped nor faded.
	red.object().set_parent(blue.panel()->object());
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

TEST_CASE("an unchanged sprite with its own render queue appears once its picture has been made")
{
	Screen screen(720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	root.set_screen(&screen);
	UIPanel& panel = root.object().add_child("Panel").add<UIPanel>();
	UISprite& sprite = panel.object().add_child("Sprite").add<UISprite>();
	sprite.set_size({300, 300});
	sprite.set_sprite_name("SpriteAnimal_Tiger");
	sprite.set_render_queue(panel.first_queue() + 1);
	screen.atlas().make_sprites_in_background(); // not earlier, or the picture would be prefetched
	Loop::current().step(0.02f);
	REQUIRE(screen.vertices().empty());

	while (screen.atlas().sprite_cache()->is_busy()) std::this_thread::yield(), screen.begin_frame();
	Loop::current().step(0.02f);
	CHECK_FALSE(screen.vertices().empty());
}

TEST_CASE("new letters are drawn at once after a calm moment, and a flood of them over several frames")
{
	Screen screen(720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	root.set_screen(&screen);
	screen.atlas().make_sprites_in_background();
	UIPanel& panel = root.object().add_child("Panel").add<UIPanel>();
	for (int frame = 0; frame < 20; ++frame) Loop::current().step(0.02f);
	const std::string letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
	const auto add_text = [&](float font_size) { // each size has letters of its own
		UILabel& label = panel.object().add_child("Label").add<UILabel>();
		label.set_style("plain");
		label.set_font_size(font_size);
		label.set_size({2000, 100});
		label.set_text(letters);
	};
	for (const float font_size : {20, 24, 28}) add_text(font_size);
	Loop::current().step(0.02f);
	CHECK(screen.vertices().size() == 4 * 3 * letters.size());

	for (const float font_size : {32, 36}) add_text(font_size);
	for (size_t drawn = Atlas::NEW_LETTERS_AT_ONCE + Atlas::NEW_LETTERS_A_FRAME; drawn < 5 * letters.size();
	     drawn += Atlas::NEW_LETTERS_A_FRAME) {
		Loop::current().step(0.02f);
		CHECK(screen.vertices().size() == 4 * drawn);
	}
	Loop::current().step(0.02f);
	CHECK(screen.vertices().size() == 4 * 5 * letters.size());
}

TEST_CASE("prefetched letters are made in calm frames, and again after the atlas was emptied")
{
	const std::string letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ", digits = "0123456789";
	Screen screen(720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	root.set_screen(&screen);
	screen.atlas().make_sprites_in_background();
	SceneObject& hidden = root.object().add_child("Panel").add<UIPanel>().object();
	hidden.set_active(false);
	std::vector<UILabel*> amounts;
	const auto add_label = [&](float font_size) -> UILabel& {
		UILabel& label = hidden.add_child("Label").add<UILabel>();
		label.set_style("plain");
		label.set_font_size(font_size);
		label.set_size({2000, 100});
		return label;
	};
	for (const float font_size : {20, 24, 28}) add_label(font_size).set_text(letters);
	for (float font_size = 30; font_size < 45; ++font_size) amounts.push_back(&add_label(font_size));
	UILabel::prefetch_letters(hidden);
	for (UILabel* const label : amounts) label->set_text(digits); // known only once it is shown

	const size_t count = 3 * letters.size() + amounts.size() * digits.size();
	REQUIRE(count > Atlas::NEW_LETTERS_AT_ONCE); // One frame could not make all of them.
	for (const std::string moment : {"at first", "after the atlas was emptied"}) {
		INFO(moment);
		for (int frame = 0; frame < 130; ++frame) Loop::current().step(0.02f);
		hidden.set_active(true);
		Loop::current().step(0.02f);
		CHECK(screen.vertices().size() == 4 * count);
		hidden.set_active(false);
		screen.atlas().empty(screen.atlas().scale());
	}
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

// Draws each frame twice: from what the panels have cached, and again after clearing that.
TEST_CASE("drawing from cached panels always equals drawing anew, whatever has changed")
{
	constexpr size_t NUM_OBJECTS = 40;
	Screen screen(180, 320);
	UIRoot& root = UIRoot::make(Loop::current().root());
	Random random(8);
	std::vector<Ref<SceneObject>> objects{&root.object()};
	const auto any = [&]() -> SceneObject& {
		std::erase(objects, nullptr);
		return *objects[size_t(random.range(0, int32_t(objects.size())))];
	};
	const auto add = [&] {
		SceneObject& object = any().add_child("Object");
		switch (random.range(0, 6)) {
		case 0: object.add<UIWidget>(); break;
		case 1: object.add<UILabel>().set_text("text"); break;
		case 2:
		case 3: object.add<UISprite>().set_sprite_name("disc"); break;
		case 4: object.add<UIPanel>().set_depth(random.range(0, 5)); break;
		}
		objects.emplace_back(&object);
	};
	const auto change_widget = [&](UIWidget& widget) {
		switch (random.range(0, 8)) {
		case 0: return widget.set_alpha(float(random.range(0, 4)) / 3);
		case 1: return widget.set_color({random.fraction(), 1, 1, 1});
		case 2: return widget.set_size({random.range(0.f, 300.f), random.range(0.f, 300.f)});
		case 3: return widget.set_depth(random.range(-2, 3));
		case 4: return widget.set_render_queue(random.range(-1, 2) * UIPanel::FIRST_QUEUE);
		case 5: return widget.set_pivot({random.fraction(), random.fraction()});
		case 6: return widget.set_enabled(random.range(0, 3) > 0);
		}
		if (auto* const panel = dynamic_cast<UIPanel*>(&widget)) panel->set_depth(random.range(0, 5));
		if (auto* const label = dynamic_cast<UILabel*>(&widget))
			label->set_text(random.range(0, 2) ? "a" : "b c");
	};
	const auto change = [&](SceneObject& object) {
		if (&object == &root.object()) return;
		if (const Ref<UIWidget> widget = object.get<UIWidget>(); widget && random.range(0, 2))
			return change_widget(*widget);
		switch (random.range(0, 6)) {
		case 0: return object.set_active(random.range(0, 4) > 0);
		case 1: return object.set_position({random.range(-300.f, 300.f), random.range(-500.f, 500.f)});
		case 2: return object.set_scale(float(random.range(0, 4)) / 2);
		case 3: return object.set_sibling_index(size_t(random.range(0, 5)));
		case 4: return object.destroy();
		}
		if (SceneObject& parent = any(); !parent.is_within(object)) object.set_parent(parent);
	};
	const auto draw = [&] {
		constexpr int FRAMES_TO_REST = 5; // until pictures have their final scale
		for (int frame = 0; frame < FRAMES_TO_REST; ++frame) {
			Loop::current().step(0.02f);
			root.draw_frame(screen);
		}
		std::vector<std::tuple<float, float, uint32_t>> corners;
		for (const Vertex& vertex : screen.vertices()) corners.emplace_back(vertex.x, vertex.y, vertex.color);
		return corners;
	};

	for (int round = 0; round < 500; ++round) {
		while (objects.size() < NUM_OBJECTS) add();
		for (int32_t count = random.range(1, 3); count > 0; --count) change(any());
		const auto from_cache = draw();
		screen.atlas().empty(screen.atlas().scale());
		// A new widget makes all others look up their panels, and all panels their widgets.
		root.object().add_child("New").add<UIWidget>().object().destroy();
		INFO("round ", round);
		REQUIRE(draw() == from_cache);
	}
}

TEST_CASE("a clip bends a cutout: the feet stride and step, the head nods, and no gaps open")
{
	use_test_content();
	Screen screen(720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	root.set_screen(&screen);
	struct Outline { // of a red square, in pixels
		int width_of_feet = 0;
		int front_foot = 0, hind_foot = 0, head = 0; // distances from the middle
	};
	const auto draw = [&](const std::string& track) {
		const auto document =
		    Document::parse("test", "<panel><cutout sprite='square' size='300' class='Animation' "
		                            "plays_by_itself='true'><clip><track " +
		                                track + "/></clip></cutout></panel>");
		SceneObject& panel = *Builder().build(*document, document->root, "Test", root.object());
		panel.set_active(true);
		Loop::current().step(0.02f);
		const auto is_drawn = [&](int x, int y) { return screen.pixel(360 + x, 640 + y) != 0; };
		const auto find_edge = [&](int x, int way) {
			int y = 200;
			while (y > 0 && !is_drawn(x, way * y)) --y;
			return y;
		};
		Outline outline{0, find_edge(-100, 1), find_edge(100, 1), find_edge(-100, -1)};
		int gaps = 0;
		for (int x = -200; x < 200; ++x) outline.width_of_feet += is_drawn(x, 110);
		for (int y = -80; y < 80; ++y)
			for (int x = -80; x < 80; ++x) gaps += !is_drawn(x, y);
		CHECK(gaps == 0);
		panel.destroy();
		Loop::current().step(0);
		return outline;
	};
	const Outline still = draw("stride='0:0'");
	CHECK(draw("stride='0:0.1'").width_of_feet > still.width_of_feet + 30);
	CHECK(draw("stride='0:-0.1'").width_of_feet < still.width_of_feet - 30);

	const Outline front = draw("step='0:0.1'"), hind = draw("step='0:-0.1'"), nod = draw("nod='0:0.1'");
	CHECK(front.front_foot < still.front_foot - 10);
	CHECK(hind.hind_foot < still.hind_foot - 10);
	CHECK(nod.head < still.head - 10);
	for (const int unmoved : {front.hind_foot, hind.front_foot, nod.front_foot, nod.hind_foot})
		CHECK(std::abs(unmoved - still.front_foot) <= 2);
}

TEST_CASE("what a panel drew last stays available after its screen has gone")
{
	UIRoot& root = UIRoot::make(Loop::current().root());
	UIPanel& panel = root.object().add_child("Panel").add<UIPanel>();
	for (const int queue : {UIPanel::FIRST_QUEUE - 1, -1}) {
		UISprite& sprite = panel.object().add_child("Sprite").add<UISprite>();
		sprite.set_sprite_name("disc");
		sprite.set_render_queue(queue);
	}
	{
		Screen screen(180, 320);
		root.set_screen(&screen);
		Loop::current().step(0.02f);
		root.set_screen(nullptr);
	}
	CHECK(panel.last_drawing().count() == 2);
}
