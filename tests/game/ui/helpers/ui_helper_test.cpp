// UIHelper, through which screens and widgets change their labels, bars and positions.
#include "engine/core/loop.h"
#include "engine/render/text_layout.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/sprite.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/ui_camera.h"
#include "game/enums/rarity.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

using namespace game;
using namespace engine;

namespace {

struct Fixture {
	UIRoot& root = UIRoot::make(Loop::current().root());
	UILabel& label = root.object().add_child("Label").add<UILabel>();
	UISprite& bar = root.object().add_child("Bar").add<UISprite>();
};

struct Holder : Component {
	COMPONENT(Holder, Component)
	int value = -1;
	void populate(int number) { value = number; }
};

} // namespace

TEST_CASE_FIXTURE(Fixture, "labels show numbers, progress and times in the player's format")
{
	const auto shown = [&](auto set, auto... values) {
		set(&label, values...);
		return label.text();
	};
	const auto progress = [](UILabel* l, auto... v) { UIHelper::set_progress(l, v...); };
	CHECK(shown(progress, -3, 10) == "0 / 10");
	CHECK(shown(progress, 2.7f, 10) == "2 / 10");
	CHECK(shown(progress, 2.5, 10.0) == "2.5 / 10");
	CHECK(shown(progress, std::string("x"), 1, 2) == "x1 / x2");
	UIHelper::set_value(&label, 12500);
	CHECK(label.text() == "12,500");
	UIHelper::set_percent(&label, 0.25, 1, 0, false);
	CHECK(label.text() == "+25%");
	UIHelper::set_timer(&label, 0);
	CHECK(label.text() == "-");
	UIHelper::set_loc(&label, "");
	CHECK(label.text() == "-");
	UIHelper::set_color(&label, Rarity::Rare);
	CHECK(label.color().g == doctest::Approx(187 / 255.f));
	CHECK(label.effect_color().b == doctest::Approx(79 / 255.f));

	UILabel& second = root.object().add_child("Second").add<UILabel>();
	UIHelper::set_value(UIHelper::Labels{&label, nullptr, &second}, {"one", "two"});
	CHECK((label.text() == "one" && second.text() == ""));
}

TEST_CASE_FIXTURE(Fixture, "the letters beside a running time or count stand still")
{
	const auto width_of = [&](const std::string& text) {
		UIHelper::set_value(&label, text);
		return label.layout().size().x;
	};
	label.set_width(500); // one line
	UIHelper::set_timer(&label, 100);
	CHECK(width_of("1min 11s") == width_of("1min 40s"));
	UIHelper::set_timer(&label, 7200);
	CHECK(width_of("1h 11min") < width_of("1h 40min")); // changes so rarely that the digits keep their shape
	UIHelper::increment_text(&label, {.target = 20});
	UIHelper::stop(&label);
	CHECK(width_of("11 / 50") == width_of("20 / 50"));
}

TEST_CASE_FIXTURE(Fixture, "a counting label or bar ends exactly at its target and calls back once")
{
	int calls = 0;
	const auto count = [&](double from, double to, bool is_linear) {
		return UIHelper::Count{from, to, 5, is_linear, [&] { ++calls; }};
	};
	UIHelper::increment_text(&label, count(0, 100, true), 0, true, "{0} coins");
	Player::step(6);
	CHECK((UIHelper::is_incrementing(&label) && label.text() != "100 coins"));
	Player::step(8);
	CHECK(label.text() == "100 coins");
	CHECK((calls == 1 && !UIHelper::is_incrementing(&label)));

	UIHelper::increment_text(&label, count(0, 100, true), 0, true);
	UIHelper::increment_timer(&label, count(100, 0, false)); // replaces the first count
	Player::step(300);
	CHECK((calls == 2 && label.text() == "-"));
	UIHelper::increment_text(&label, count(7, 7, false), 0, true); // is at its target already
	CHECK(calls == 3);

	label.object().set_active(false);
	UIHelper::increment_text(&label, count(0, 1, true), 0, true);
	Player::step(30);
	CHECK(calls == 3);

	// An empty bar is hidden, but can be filled. Emptying a bar calls back too.
	UIHelper::set_fill(&bar, -0.2, 200);
	CHECK(!bar.object().active_self());
	UIHelper::increment_fill(&bar, count(0, 0.333, true), 200);
	Player::step(30);
	CHECK((calls == 4 && bar.width() == 66));
	UIHelper::increment_fill(&bar, count(0.333, 0, true), 200);
	Player::step(30);
	CHECK((calls == 5 && !bar.object().active_self()));
	CHECK(UIHelper::get_fill(&bar, 0) == 0);
}

TEST_CASE_FIXTURE(
    Fixture, "populate_each() gives each widget of a list its own data, or the default beyond the data's end")
{
	SceneObject& parent = root.object();
	const std::vector<Ref<Holder>> widgets{&parent.add<Holder>(), nullptr, &parent.add<Holder>()};
	UIHelper::populate(widgets, 5);
	CHECK((widgets[0]->value == 5 && widgets[2]->value == 5));
	UIHelper::populate_each(widgets, std::vector{1, 2});
	CHECK((widgets[0]->value == 1 && widgets[2]->value == 0));
}

TEST_CASE_FIXTURE(Fixture, "objects under different cameras are compared by their positions on the screen")
{
	SceneObject &area = root.object().add_child("Area"), &near = root.object().add_child("Near"),
	            &world = Loop::current().root().add_child("World");
	area.layer = near.layer = Layer::UI;
	world.layer = Layer::WORLD;
	BoxCollider2D& box = area.add<BoxCollider2D>();
	box.set_box({}, {100, 100, 1});
	near.set_position({40, -40, 900}); // depth doesn't count
	CHECK(UIHelper::contains_2D(&box, &near));
	near.set_position({60, 0, 0});
	CHECK(!UIHelper::contains_2D(&box, &near));
	CHECK(!UIHelper::contains_2D(static_cast<Collider*>(nullptr), UIHelper::Spot(&near)));
	const Bounds one{{0, 0, 0}, {2, 2, 0}}, beside{{2, 0, 5}, {2, 2, 0}}, apart{{2.1f, 0, 0}, {2, 2, 0}};
	CHECK((UIHelper::contains_2D(one, beside) && !UIHelper::contains_2D(one, apart)));

	// The world has a camera of its own, which shows the world's middle in the middle of the interface.
	UICamera& camera = Loop::current().root().add_child("Camera").add<UICamera>();
	camera.set_layer(Layer::WORLD);
	camera.set_field_of_view(40);
	world.set_position({0, 0, 10});
	UIHelper::match_screen_position(&near, &world);
	CHECK(near.position().x == doctest::Approx(0));
	CHECK(UIHelper::contains_2D(&box, &world));
	UIHelper::match_screen_position(&world, &area); // has no effect: only objects of the interface are moved
	CHECK(world.position().z == 10);
}

TEST_CASE_FIXTURE(Fixture, "set_parent() gives the new parent's layer to the object and everything below it")
{
	SceneObject &from = root.object().add_child("From"), &to = root.object().add_child("To");
	to.layer = Layer::WORLD;
	to.set_position({30, 0, 0});
	SceneObject &moved = from.add_child("Moved"), &inner = moved.add_child("Inner");
	moved.set_position({10, 0, 0});
	UIHelper::set_parent(&moved, &to);
	CHECK((moved.parent() == &to && inner.layer == Layer::WORLD));
	CHECK(moved.position().x == doctest::Approx(-20));
	UIHelper::set_parent(&moved, &to, true);
	CHECK(moved.position().x == 0);
	UIHelper::set_parent(&moved, nullptr);
	CHECK(moved.parent() == &to);
}

TEST_CASE_FIXTURE(Fixture,
                  "get_depth_max() ignores a panel that draws nothing, unless it is the first of the list")
{
	UIPanel &high = root.object().add_child("High").add<UIPanel>(),
	        &low = root.object().add_child("Low").add<UIPanel>();
	high.set_depth(10);
	low.set_depth(5);
	low.object().add_child("Text").add<UILabel>().set_text("x");
	CHECK(UIHelper::get_depth_max({&high, &low}) == high.depth());
	CHECK(UIHelper::get_depth_max({&low, &high}) == low.depth());
	CHECK(UIHelper::get_depth_min({&high, &low}) == low.depth());
	CHECK(UIHelper::get_depth_min({nullptr}) == 0);
}

TEST_CASE_FIXTURE(Fixture,
                  "a widget that is placed by its edges stays in its place on the screen under a new parent")
{
	UIWidget &home = root.object().add_child("Home").add<UIWidget>(),
	         &away = root.object().add_child("Away").add<UIWidget>();
	home.set_size({200, 100});
	away.set_size({600, 900});
	UIWidget& bubble = home.object().add_child("Bubble").add<UIWidget>();
	bubble.top().relative = bubble.right().relative = 1;
	bubble.top().is_held = bubble.left().is_held = bubble.right().is_held = true;
	Player::step(2);
	home.object().set_position({70, -40, 0});
	const Vec2 place = Player::place_of(bubble.object());
	for (UIWidget* const parent : {&away, &home}) {
		UIHelper::set_parent(&bubble, parent);
		bubble.layout_changed();
		Player::step(2);
		CHECK((Player::place_of(bubble.object()) - place).length() < 0.01f);
		CHECK((bubble.place() - bubble.object().position().xy()).length() < 0.01f); // where its tweens start
		CHECK(bubble.width() == doctest::Approx(200));
	}
	home.set_width(300); // Its edges follow the parent again.
	Player::step(2);
	CHECK(bubble.width() == doctest::Approx(300));
	UIHelper::set_parent(&bubble, &away, /*reset_locals=*/true);
	Player::step(2);
	CHECK(bubble.width() == doctest::Approx(600));
	CHECK(bubble.object().position().y == doctest::Approx(400));
}

TEST_CASE_FIXTURE(Fixture, "a slowing count reaches very large targets")
{
	for (const double target : {4e15, 1e18, 1e300}) {
		UIHelper::increment_text(&label, {.target = target}, -1, true);
		Player::step(600);
		CHECK_FALSE(UIHelper::is_incrementing(&label));
	}
}
