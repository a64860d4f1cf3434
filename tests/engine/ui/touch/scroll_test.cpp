// Scroll views, text inputs and pop-up lists.
#include "engine/core/loop.h"
#include "engine/render/view.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/touch/late_taps.h"
#include "engine/ui/touch/popup_list.h"
#include "engine/ui/touch/scroll_view.h"
#include "engine/ui/touch/text_input.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

#include <cmath>

using namespace engine;

namespace {

SceneObject& root()
{
	static UIRoot& made = UIRoot::make(Loop::current().root());
	return made.object();
}

// A scroll view of 300 by 400 units. Its rows are buttons, 100 units high.
struct List {
	UIScrollView& view = *make_view();
	SceneObject& object = view.object();
	UIPanel& panel = *object.get<UIPanel>();
	std::vector<SceneObject*> rows;
	int clicks = 0, starts = 0, stops = 0;

	explicit List(int count)
	{
		for (int i = 0; i < count; ++i) {
			SceneObject& row = object.add_child("row");
			row.add<UIWidget>().set_size({300, 100});
			row.add<BoxCollider2D>();
			row.add<UIButton>().on_click().add([this] { ++clicks; });
			row.set_position(Vec2{0, -100.f * float(i)});
			rows.push_back(&row);
		}
		view.on_drag_started().add([this] { ++starts; });
		view.on_stopped_moving().add([this] { ++stops; });
		Player::step(5);
	}
	static UIScrollView* make_view()
	{
		SceneObject& object = root().add_child("list");
		UIPanel& panel = object.add<UIPanel>();
		panel.set_size({300, 400});
		panel.set_clipping(true);
		object.add<BoxCollider2D>();
		return &object.add<UIScrollView>();
	}
	float y() const { return object.position().y; }
	float top_of_content() const { return y() + rows[0]->position().y + 50; }
	float bottom_of_content() const { return y() + rows.back()->position().y - 50; }
	void wait_until_still()
	{
		for (int i = 0; i < 600 && view.is_moving(); ++i) Player::step();
	}
};

} // namespace

TEST_CASE("a scroll view keeps moving after a fling, comes to rest and springs back from its ends")
{
	List list(20);
	CHECK(list.top_of_content() == doctest::Approx(200)); // the content begins at the view's upper edge
	const float y = list.y();

	Player::drag({0, 0}, {0, 150}, 8);
	const float dragged = list.y();
	CHECK(dragged > y + 140);
	CHECK(list.clicks == 0);
	CHECK(list.starts == 1);
	list.wait_until_still();
	CHECK(list.y() > dragged + 50);
	CHECK(list.stops == 1);
	CHECK(list.panel.clip().center().y + list.y() == doctest::Approx(0)); // the clipped area has not moved

	const float before = list.y();
	Player::press({0, 0});
	Player::move({0, 50}, 5);
	Player::step(20); // the finger rests before it lifts
	Player::release();
	list.wait_until_still();
	CHECK(list.y() == doctest::Approx(before + 50).epsilon(0.001));

	for (int i = 0; i < 6; ++i) Player::drag({0, -150}, {0, 190}, 3);
	list.wait_until_still();
	CHECK(list.bottom_of_content() == doctest::Approx(-200).epsilon(0.01));
	list.view.ResetPosition();
	Player::press({0, 0});
	Player::move({0, -100}, 5);
	CHECK(list.top_of_content() < 170); // beyond its end the content moves less than the finger
	Player::release();
	list.wait_until_still();
	CHECK(list.top_of_content() == doctest::Approx(200).epsilon(0.01));

	ignore_late_taps();
	Player::drag({0, 0}, {0, 60}, 30);
	CHECK(list.top_of_content() > 255); // a slow drag moves it as far as the finger
	list.wait_until_still();
	Player::click(Vec2{0, 0});
	CHECK(list.clicks == 1);
}

TEST_CASE("a fling glides as far on a fast display, also if the mouse does not report in each frame")
{
	// Drags for a sixth of a second, with so many frames and reports of the mouse a second, and lets go.
	// Returns how far the list then glides.
	const auto fling = [](int frames, int reports) {
		List list(40);
		Player::press({0, -150});
		for (int frame = 1; frame <= frames / 6; ++frame) {
			const int reported = frame * reports / frames;
			const float part = float(6 * reported) / float(reports);
			Input::current().move({0, -150 + 300 * part * (1.6f - 0.6f * part)}); // slows down
			Player::step(1, 1 / float(frames));
		}
		const float dragged = list.y();
		Player::release();
		list.wait_until_still();
		list.object.set_active(false);
		return list.y() - dragged;
	};
	const float usual = fling(60, 60);
	CHECK(usual > 100);
	CHECK(fling(240, 60) == doctest::Approx(usual).epsilon(0.05));
	CHECK(fling(240, 240) == doctest::Approx(usual).epsilon(0.05));
}

TEST_CASE("in a small window a pointer that trembles by up to 8 pixels taps, and scrolls nothing")
{
	View::main() = View({396, 704}); // as on a laptop's screen of 768 pixels
	List list(20);
	const auto tremble = [](float pixels) { Player::drag({0, 40}, {0, 40 + pixels / View::main().scale()}); };
	tremble(7);
	CHECK(list.clicks == 1);
	CHECK(list.starts == 0);
	tremble(9);
	CHECK(list.clicks == 1);
	CHECK(list.starts == 1);
}

TEST_CASE("a list stays where it was scrolled to when the touch is cancelled")
{
	List list(20);
	const float y = list.y();
	Player::press({0, 0});
	Player::move({0, 150}, 8);
	Player::step(20); // the finger rests
	Input::current().cancel();
	list.wait_until_still();
	CHECK(list.y() == doctest::Approx(y + 150).epsilon(0.01));
	CHECK(list.clicks == 0);
}

TEST_CASE("the mouse wheel scrolls the view beneath the pointer, and a view whose rows all fit never scrolls")
{
	List list(20);
	const float y = list.y();
	Input::current().move({0, 0});
	Input::current().scroll(-1);
	Player::step();
	list.wait_until_still();
	CHECK(list.y() > y + 50);
	Input::current().scroll(5);
	Player::step();
	list.wait_until_still();
	CHECK(list.y() == doctest::Approx(y));
	list.object.set_active(false);

	List short_one(2);
	const float short_y = short_one.y();
	Player::drag({0, 150}, {0, 120});
	CHECK(short_one.y() == short_y);
	CHECK(short_one.clicks == 1); // the touch was a click on the row
}

TEST_CASE("a scroll view with a clamp stops exactly at the limit and loses its momentum")
{
	List list(4);
	list.view.set_y_clamp(0, 500);
	list.object.set_position(Vec2{0, 480});
	list.view.set_momentum({0, 300});
	list.view.MoveRelative({0, 50});
	CHECK(list.y() == 500);
	CHECK(list.view.momentum().y == 0);
}

TEST_CASE("a scroll view with a snap distance stops at whole rows, and center_on() scrolls to a child")
{
	List list(20);
	const float y = list.y();
	find_field(list.view, "snap").as<float>() = 100;
	Player::drag({0, 0}, {0, 130}, 60);
	list.wait_until_still();
	const float rows = (list.y() - y) / 100;
	CHECK(rows >= 1);
	CHECK(rows == doctest::Approx(std::round(rows)));
	list.view.center_on(*list.rows[10]);
	list.wait_until_still();
	CHECK(Player::place_of(*list.rows[10]).y == doctest::Approx(0).epsilon(0.01));
}

TEST_CASE("typed text goes to the touched text input until it is submitted, cancelled or loses the focus")
{
	SceneObject& object = root().add_child("input");
	object.add<UIWidget>().set_size({300, 60});
	object.add<BoxCollider2D>();
	UILabel& label = object.add_child("label").add<UILabel>();
	UIInput& input = object.add<UIInput>();
	input.set_parts(&label, nullptr);
	input.set_default_text("Your name");
	std::string log;
	input.on_change().add([&] {
		log += "change ";
		if (input.text().ends_with("  ")) input.set_text(input.text().substr(0, input.text().size() - 1));
	});
	input.on_submit().add([&] { log += "submit:" + input.text(); });
	Player::step();
	CHECK(label.text() == "Your name");
	Player::type("x");
	CHECK(input.text().empty());

	Player::click(object);
	CHECK(input.is_selected());
	Player::type("Ada");
	CHECK(label.text() == "Ada");
	Player::type("  ");
	CHECK(input.text() == "Ada ");
	Player::type("L");
	Player::tap(Key::Return);
	CHECK(log == "change change change submit:Ada L");
	CHECK_FALSE(input.is_selected());

	Player::click(object);
	Player::type("!!");
	Player::tap(Key::Escape);
	CHECK(input.text() == "Ada L");
	Player::click(object);
	Player::type("!");
	Input::current().type("?"); // in the same frame as the next press
	Player::click(Vec2{0, 400});
	CHECK_FALSE(input.is_selected());
	CHECK(input.text() == "Ada L!?");
}

TEST_CASE(
    "the caret of an empty text input stands where the text will begin, also when the input appears selected")
{
	SceneObject& object = root().add_child("input", /*is_active=*/false);
	object.add<UIWidget>().set_size({300, 60});
	UILabel& label = object.add_child("label").add<UILabel>();
	label.set_alignment({0, 0.5f});
	label.set_size_from(UIWidget::SizeFrom::Parent, UIWidget::SizeFrom::Parent);
	UIWidget& caret = object.add_child("caret", /*is_active=*/false).add<UIWidget>();
	UIInput& input = object.add<UIInput>();
	input.set_parts(&label, &caret);
	object.set_active(true);
	input.set_selected(true);
	Player::step(2);
	CHECK(caret.object().position().x == -150);
}

TEST_CASE("a pop-up list opens above everything, and closes with a choice or a touch elsewhere")
{
	UIPanel& panel = root().add_child("panel").add<UIPanel>();
	panel.set_size({720, 1280});
	panel.set_depth(100);
	SceneObject& object = panel.object().add_child("list");
	object.add<UIWidget>().set_size({200, 60});
	object.add<BoxCollider2D>();
	UIPopupList& list = object.add<UIPopupList>();
	list.items() = {"English", "Deutsch", "Polski"};
	list.set_value("Deutsch");
	int changes = 0;
	list.on_change().add([&] { ++changes; });
	Player::step();

	Player::click(object);
	REQUIRE(list.is_open());
	Player::step();
	CHECK(list.background_width() == 200);
	const Vec3 polish = list.get_label_position(2);
	CHECK(polish.y < list.get_label_position(0).y);
	CHECK(list.get_label_position(3) == Vec3{});
	Player::click(Vec2{0, 500});
	CHECK_FALSE(list.is_open());
	CHECK(changes == 0);
	SceneObject& covered = panel.object().add_child("button");
	covered.set_position(polish * 640);
	covered.add<UIWidget>().set_size({200, 60});
	covered.add<BoxCollider2D>();
	int clicks = 0;
	covered.add<UIButton>().on_click().add([&] { ++clicks; });
	Player::click(object);
	Player::step();
	Player::click(polish.xy() * 640);
	CHECK(list.value() == "Polski");
	CHECK(changes == 1);
	CHECK_FALSE(list.is_open());
	Player::click(covered); // the second tap of a double tap
	CHECK(clicks == 0);
	Player::step(30);
	Player::click(covered);
	CHECK(clicks == 1);
}
