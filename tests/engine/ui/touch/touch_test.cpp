// Touches on the interface: hit tests, clicks, drags, drops, buttons and toggles.
#include "engine/core/loop.h"
#include "engine/render/camera.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button_hold.h"
#include "engine/ui/touch/drag_item.h"
#include "engine/ui/touch/hit_test.h"
#include "engine/ui/touch/late_taps.h"
#include "engine/ui/touch/toggle.h"
#include "engine/ui/ui_camera.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

using namespace engine;

namespace {

struct Counter : Component {
	COMPONENT(Counter, Component)
	int presses = 0, releases = 0;
	void on_press(SceneObject*, bool is_pressed) { ++(is_pressed ? presses : releases); }
};

// Records the touch events that its object receives.
struct TouchLog : Component, TouchListener {
	COMPONENT(TouchLog, Component)
	std::string log;
	void OnPress(bool is_pressed) override { log += is_pressed ? "press " : "release "; }
	void OnClick() override { log += "click "; }
	void OnDoubleClick() override { log += "double "; }
	void OnDragStart() override { log += "start "; }
	void OnDragEnd() override { log += "end "; }
	void OnDragOut() override { log += "out "; }
	void OnDragOver() override { log += "over "; }
	void OnDrop(SceneObject& dragged) override { log += "drop:" + dragged.name + " "; }
	std::string take() { return std::exchange(log, {}); }
};

SceneObject& root()
{
	static UIRoot& made = UIRoot::make(Loop::current().root());
	return made.object();
}

// A touchable box of 100 by 100 units.
SceneObject& box(SceneObject& parent, const char* name, Vec2 place, Vec2 size = {100, 100})
{
	SceneObject& made = parent.add_child(name);
	made.add<UIWidget>().set_size(size);
	made.add<BoxCollider2D>();
	made.add<TouchLog>();
	made.set_position(place);
	return made;
}
UIPanel& panel(const char* name, int depth)
{
	UIPanel& made = root().add_child(name).add<UIPanel>();
	made.set_size({720, 1280});
	made.set_depth(depth);
	return made;
}
// Returns the events that the object has received since the last call.
std::string events_of(SceneObject& object) { return object.get<TouchLog>()->take(); }

// Returns the name of the object that a touch at that place reaches, or "-".
std::string hit(Vec2 units)
{
	const Hit found = hit_test(View::main().to_screen(units));
	return found ? found.object->name : "-";
}

} // namespace

TEST_CASE("a touch reaches the topmost object, by panel depth and then by tree order, inside the clip area")
{
	UIPanel &low = panel("low", 5), &high = panel("high", 3);
	box(low.object(), "first", {0, 0});
	SceneObject& second = box(low.object(), "second", {20, 0});
	SceneObject& covered = box(high.object(), "covered", {0, 0});
	Player::step();
	CHECK(hit({0, 0}) == "second");
	CHECK(hit({-40, 0}) == "first");
	CHECK(hit({0, 60}) == "-");
	high.set_depth(8);
	CHECK(hit({0, 0}) == "covered");
	covered.get<BoxCollider2D>()->set_enabled(false);
	second.set_scale(0);
	CHECK(hit({0, 0}) == "first");

	low.set_clipping(true);
	low.set_size({60, 60});
	Player::step();
	CHECK(hit({-40, 0}) == "-");
	CHECK(hit({-20, 0}) == "first");
	Input::current().block("overlay", {0, 0, 720, 1280});
	CHECK(hit({-20, 0}) == "-");
}

TEST_CASE("a world object is touched where its camera shows it, below the interface and above farther ones")
{
	SceneObject& eye = Loop::current().root().add_child("eye");
	eye.set_position({0, 0, -10});
	UICamera& camera = eye.add<UICamera>();
	camera.set_layer(Layer::WORLD);
	camera.set_field_of_view(60);
	const auto animal = [](const char* name, Vec3 place) {
		SceneObject& made = Loop::current().root().add_child(name);
		made.layer = Layer::WORLD;
		made.set_position(place);
		made.add<BoxCollider>().set_box({}, {1, 1, 1});
		return &made;
	};
	animal("far", {2, 0, 10});
	SceneObject& near = *animal("near", {1, 0, 0});
	CHECK(hit(Player::place_of(near)) == "near"); // "far" lies behind it
	CHECK(hit({-100, 0}) == "-");
	box(panel("ui", 1).object(), "button", Player::place_of(near));
	Player::step();
	CHECK(hit(Player::place_of(near)) == "button");
}

TEST_CASE("an object receives its presses, clicks, double clicks and drags, and each press has one release")
{
	SceneObject& a = box(panel("p", 1).object(), "a", {0, 0});
	SceneObject& b = box(panel("q", 2).object(), "b", {200, 0});
	Counter& counter = root().add<Counter>();
	UITouch::on_press_event().add<&Counter::on_press>(&counter);
	Player::step();

	Player::click(a);
	CHECK(events_of(a) == "press release click ");
	Player::click(a);
	CHECK(events_of(a) == "press release click double ");
	Player::press(a);
	Player::move(Player::place_of(b));
	Player::release();
	CHECK(events_of(a) == "press start out release end ");
	CHECK(events_of(b).empty());
	Player::press(a);
	Player::move(Player::place_of(b));
	Player::move(Player::place_of(a));
	Player::release();
	CHECK(events_of(a) == "press start out over release end click ");
	Player::press(a);
	Input::current().cancel();
	Player::step();
	CHECK(events_of(a) == "press release ");
	Player::click(Vec2{0, 500});
	CHECK(counter.presses == 6);
	CHECK(counter.releases == 6);
}

TEST_CASE("late taps reach nothing in their area for half a second, and a touch that is already down goes on")
{
	SceneObject& a = box(panel("p", 1).object(), "a", {0, 0});
	SceneObject& b = box(panel("q", 2).object(), "b", {200, 0});
	Player::step();
	Player::press(a);
	ignore_late_taps({340, 620, 40, 40}); // around the middle of the window
	Player::release();
	CHECK(events_of(a) == "press release click ");
	Player::click(a);
	CHECK(events_of(a).empty());
	Player::click(b);
	CHECK(events_of(b) == "press release click ");
	Player::step(30);
	Player::click(a);
	CHECK(events_of(a) == "press release click ");
	ignore_second_tap();
	Player::click(a);
	Player::click(a);
	CHECK(events_of(a).empty());
	Player::click(b);
	CHECK(events_of(b) == "press release click ");
	Player::click(a); // after a touch elsewhere it is no second tap
	CHECK(events_of(a) == "press release click ");
}

TEST_CASE("a drag that begins where and when a tap would be late moves what is there, and clicks nothing")
{
	SceneObject& a = box(panel("p", 1).object(), "a", {0, 0});
	SceneObject& item = box(panel("q", 2).object(), "item", {200, 0});
	item.add<UIDragDropItem>();
	Player::step();
	const auto drag = [](const SceneObject& object, Vec2 way) {
		ignore_late_taps();
		Player::drag(Player::place_of(object), Player::place_of(object) + way);
	};
	drag(item, {6, 6}); // a trembling tap
	CHECK(events_of(item).empty());
	drag(a, {0, 40}); // which stays on the object
	CHECK(events_of(a).find("click") == std::string::npos);
	drag(item, {0, 300});
	CHECK(events_of(item) == "press start out release end ");
	CHECK(item.position().y == doctest::Approx(300));
	ignore_late_taps();
	Player::press(item);
	item.set_active(false); // it goes before the drag begins
	Player::move({0, 0}, 5);
	Player::release();
	CHECK(item.position().y == doctest::Approx(300));
}

TEST_CASE("a dragged item follows the finger and can be dropped on an object that another camera shows")
{
	SceneObject& candy = box(panel("board", 20).object(), "candy", {0, -300});
	UIDragDropItem& item = candy.add<UIDragDropItem>();
	std::string log;
	item.OnDragDropStartEvents().add([&] { log += UIDragDropItem::Current() == &item ? "start " : "? "; });
	item.OnDragDropEndEvents().add([&] { log += "end "; });
	UIPanel& world = panel("world", 1);
	SceneObject& animal = box(world.object(), "animal", {0, 300}, {200, 200});
	SceneObject& eye = Loop::current().root().add_child("eye");
	eye.set_position({0, 0.5f, 0});
	eye.add<UICamera>().set_layer(Layer::WORLD);
	for (SceneObject* o : world.object().subtree()) o->layer = Layer::WORLD;
	Player::step();
	CHECK(Player::place_of(animal).y == doctest::Approx(-20));

	Player::press({10, -310});
	CHECK(item.OffsetDragTouchStart().x == doctest::Approx(10));
	Player::move({10, -30}, 5);
	CHECK(item.is_dragging());
	CHECK(candy.position().x == doctest::Approx(0).epsilon(0.01));
	CHECK(candy.position().y == doctest::Approx(-20));
	item.set_interactable(false);
	Player::release();
	CHECK(log == "start end ");
	CHECK(events_of(animal) == "drop:candy ");
	CHECK(events_of(candy) == "press start out release end ");
	CHECK(item.is_interactable());
	CHECK(hit({10, -30}) == "candy");

	item.set_interactable(false);
	Player::drag(Player::place_of(candy), {0, 200});
	CHECK(candy.position().y == doctest::Approx(-20));
	item.set_interactable(true);
	log.clear();
	Player::press(candy);
	Player::move({0, 200});
	candy.set_active(false); // hidden during the drag
	CHECK(log == "start end ");
	Player::release();
	CHECK(log == "start end ");
}

TEST_CASE("a drag item may require a long press first, and may drag a copy of itself")
{
	SceneObject& card = box(panel("p", 1).object(), "card", {0, 0});
	UIDragDropItem& item = card.add<UIDragDropItem>();
	find_field(item, "restriction").as<UIDragDropItem::Restriction>() =
	    UIDragDropItem::Restriction::PressAndHold;
	Player::step();
	Player::drag({0, 0}, {0, 100});
	CHECK(card.position().y == 0);
	Player::press({0, 0});
	Player::step(70);
	CHECK(item.is_dragging());
	Player::move({0, 100});
	Player::release();
	CHECK(card.position().y == doctest::Approx(100));

	find_field(item, "restriction").as<UIDragDropItem::Restriction>() = UIDragDropItem::Restriction::None;
	find_field(item, "clones_on_drag").as<bool>() = true;
	SceneObject& target = box(panel("q", 1).object(), "target", {0, -200});
	Player::step();
	Player::drag({0, 100}, {0, -200});
	CHECK(card.position().y == doctest::Approx(100));
	CHECK(events_of(target) == "drop:card ");
	CHECK(card.parent()->children().size() == 1);
}

TEST_CASE("a button reports clicks, and a hold button reports when it is pressed, held, released or left")
{
	UIPanel& p = panel("p", 1);
	SceneObject &a = box(p.object(), "a", {0, 0}), &h = box(p.object(), "h", {200, 0});
	UIButton& button = a.add<UIButton>();
	UIButtonHold& hold = h.add<UIButtonHold>();
	std::string log;
	button.on_click().add([&] {
		log += UIButton::current() == &button ? "click " : "? ";
		hold.OnPress(true); // ignored while another button's callbacks run
	});
	hold.OnPressEvents().add([&] { log += "press "; });
	hold.OnHoldEvents().add([&] { log += "hold "; });
	hold.OnReleaseEvents().add([&] { log += "release "; });
	hold.OnDragOutEvents().add([&] { log += "out "; });
	Player::step();
	const auto logged = [&] { return std::exchange(log, {}); };

	Player::click(a);
	CHECK(logged() == "click ");
	CHECK(UIButton::current() == nullptr);
	button.set_interactable(false);
	Player::click(a);
	CHECK(logged() == "");
	button.set_interactable(true);
	Player::press(a);
	CHECK(a.get<UIWidget>()->color() != Color());
	a.get<UIWidget>()->set_alpha(0.5f); // as if an animation faded it meanwhile
	Player::release();
	CHECK(a.get<UIWidget>()->color() == Color{1, 1, 1, 0.5f});
	logged();

	Player::click(h);
	CHECK(logged() == "press release ");
	Player::press(h);
	Player::step(60);
	Player::release();
	CHECK(logged() == "press hold release ");
	Player::press(h);
	Player::move({0, 300});
	Player::step(60);
	Player::release();
	CHECK(logged() == "press out ");
	Player::press(h);
	h.set_active(false);
	Player::release();
	CHECK(logged() == "press release ");
}

TEST_CASE("a toggle with three states leaves the unset state by a click, and returns to it only by code")
{
	SceneObject& object = root().add_child("toggle");
	UIToggleTriState& toggle = object.add<UIToggleTriState>();
	object.add<BoxCollider2D>();
	int changes = 0;
	toggle.OnChangeEvents().add([&] { changes += UIToggleTriState::Current() == &toggle; });
	Player::step();
	CHECK_FALSE(toggle.State());
	for (const bool expected : {true, false, true}) {
		Player::click(object);
		CHECK(toggle.State() == expected);
	}
	toggle.set({});
	CHECK_FALSE(toggle.State());
	object.get<BoxCollider2D>()->set_enabled(false);
	toggle.OnClick();
	CHECK(changes == 3);
}
