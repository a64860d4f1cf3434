// How widgets show, hide, lock their input and run timers.
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/motion/tween_values.h"
#include "engine/ui/label.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button.h"
#include "game/app/main.h"
#include "game/ui/widgets/widget_button_selection.h"
#include "game/ui/widgets/widget_drag_drop.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

using namespace game;
using namespace engine;

namespace {

// Records each call that it receives as a letter.
struct Probe : WidgetDragDrop {
	COMPONENT(Probe, WidgetDragDrop)
	ACTIONS(on_probe_click)
	std::string calls;
	double seconds_left = 0;
	std::string take_calls() { return std::exchange(calls, {}); }
	void refresh() override { calls += "r"; }
	void send_events_on_show() override { calls += "S"; }
	void send_events_on_dismiss() override { calls += "D"; }
	void on_timer_changed(Label, double) override { calls += "t"; }
	void on_timer_complete(Label) override { calls += "T"; }
	double get_timer_seconds(Label) override { return seconds_left; }
	void on_probe_click() { calls += "c"; }
	Routine wait(double seconds) { co_await after(seconds); }

	void add_tweens(float seconds)
	{
		for (auto* const list : {&m_tweens_show, &m_tweens_dismiss}) {
			list->push_back(&object().add<TweenValues>());
			list->back()->set_duration(seconds);
		}
	}
	void shrink_on_dismiss()
	{
		TweenValues& tween = object().add<TweenValues>();
		tween.set_duration(0.5f);
		tween.set_scale({1, 1, 1}, {0, 0, 0});
		tween.stop();
		m_tweens_dismiss.push_back(&tween);
	}
	void set_collider(BoxCollider2D& collider) { m_collider = &collider; }
};

struct Fixture {
	UIRoot& root = UIRoot::make(Loop::current().root());
	Probe& widget = root.object().add_child("Widget", false).add<Probe>();
};

} // namespace

TEST_CASE_FIXTURE(Fixture, "a widget without tweens is shown and hidden at once")
{
	widget.show();
	CHECK(widget.IsIdle());
	widget.show(); // A second call in the frame brings no second refresh.
	Player::step();
	CHECK(widget.take_calls() == "Sr");
	widget.dismiss();
	widget.dismiss();
	CHECK(widget.take_calls() == "D");
	CHECK(!widget.object().active_self());
}

TEST_CASE_FIXTURE(Fixture, "a transition lasts as long as its tweens, and is replaced by a new transition")
{
	widget.add_tweens(0.5f);
	widget.show();
	CHECK(widget.IsShowInProgress());
	Player::step(40);
	CHECK(widget.IsIdle());
	CHECK(widget.take_calls() == "rSr");

	widget.dismiss();
	Player::step(10);
	CHECK(widget.IsDismissInProgress());
	widget.show(); // cancels the dismissal
	Player::step(40);
	CHECK(widget.take_calls() == "Sr");
	CHECK(widget.IsIdle());
	widget.dismiss(true);
	CHECK(widget.take_calls() == "D");

	root.object().set_active(false); // Below a hidden parent, tweens are skipped.
	widget.show();
	CHECK(widget.IsIdle());
	CHECK(widget.take_calls() == "");
	widget.dismiss();
	CHECK(widget.take_calls() == "D");
}

TEST_CASE_FIXTURE(Fixture, "a widget refreshes when the game is resumed, but not after it was dismissed")
{
	widget.show();
	Player::step();
	widget.take_calls();
	Main::on_main_unpause_event();
	CHECK(widget.take_calls() == "r");
	widget.dismiss();
	widget.take_calls();
	Main::on_main_unpause_event();
	CHECK(widget.take_calls() == "");
}

TEST_CASE_FIXTURE(Fixture,
                  "an input lock disables all buttons and colliders of a widget, and ends with its routine")
{
	SceneObject &plain = widget.object().add_child("Plain"), &clicked = widget.object().add_child("Button");
	BoxCollider2D &area = plain.add<BoxCollider2D>(), &own = clicked.add<BoxCollider2D>(),
	              &drag_area = widget.object().add<BoxCollider2D>();
	UIButton& button = clicked.add<UIButton>();
	button.on_click().add(&widget, "on_probe_click");
	widget.set_collider(drag_area);
	widget.show();
	CHECK(widget.BoxColliders2D().size() == 2); // without the button's collider
	CHECK(widget.get_button("on_probe_click") == &button);
	CHECK(widget.get_button("on_other_click") == nullptr);

	widget.disable_input(&widget, widget.start_routine(widget.wait(0.2)));
	CHECK((!area.is_enabled() && !drag_area.is_enabled() && !button.is_enabled() && own.is_enabled_self()));
	Player::step(60); // The lock ends although nothing checks it.
	CHECK((area.is_enabled() && drag_area.is_enabled() && button.is_enabled()));

	const auto start_waiting = [&] { return widget.start_routine(widget.wait(0.2)); };
	// The lock begins before its routine has started.
	widget.start_routine(widget.disable_input(&widget, start_waiting));
	CHECK_FALSE(area.is_enabled());
	Player::step(2);
	CHECK((widget.NumDisableInputRequests() == 1 && !area.is_enabled()));
	Player::step(60);
	CHECK(area.is_enabled());

	widget.disable_input(SceneNode(&root));
	widget.object().set_active(false);
	widget.object().set_active(true);
	CHECK((!widget.IsInputDisabled() && area.is_enabled()));
}

TEST_CASE_FIXTURE(Fixture, "long count-downs are updated less often than short ones")
{
	UILabel& label = widget.object().add_child("Label").add<UILabel>();
	widget.show();
	widget.start_timer(&label, 0);
	CHECK(label.text() == "-");

	// Seconds left, and updates in the next 61 seconds.
	const std::pair<double, int> cases[] = {{100'000, 1}, {5'000, 6}, {100, 122}};
	for (const auto& [seconds, ticks] : cases) {
		widget.seconds_left = seconds;
		widget.start_timer(&label);
		CHECK(label.text() != "-"); // The first frame shows the time, too.
		Player::step();
		widget.take_calls();
		for (int i = 0; i < 610; ++i) Loop::current().step(0.1f);
		CHECK(int(widget.take_calls().size()) == doctest::Approx(ticks).epsilon(0.05));
	}
	widget.seconds_left = 0;
	for (int i = 0; i < 16; ++i) Loop::current().step(0.1f);
	CHECK(widget.take_calls() == "tT");
	CHECK(label.text() == "-");
	widget.seconds_left = 100;
	widget.start_timer(&label);
	widget.stop_timer(&label);
	Player::step(60);
	CHECK(widget.take_calls() == "");
}

TEST_CASE_FIXTURE(Fixture, "after any widget has ended a drag, no widget is being dragged")
{
	Probe& other = root.object().add_child("Other").add<Probe>();
	widget.on_drag_drop_start();
	CHECK(WidgetDragDrop::Current() == &widget);
	other.on_drag_drop_end();
	CHECK(WidgetDragDrop::Current() == nullptr);
}

TEST_CASE_FIXTURE(Fixture,
                  "an unavailable button shows its other face, and only one tab of each parent is selected")
{
	const auto make = [](std::string_view name, SceneObject& into) -> WidgetButton& {
		SceneObject& made = Templates::instantiate(name, into);
		made.set_active(true);
		return *made.get<WidgetButton>();
	};
	WidgetButton& button = make("button", root.object());
	CHECK(button.has_action(&button, "on_click"));
	CHECK(!button.has_action(&widget, "on_click"));
	SceneObject* const face = button.TransformButton();
	button.set_IsAvailable(false);
	CHECK((button.TransformButton() && button.TransformButton() != face));

	SceneObject &row = root.object().add_child("Row"), &elsewhere = root.object().add_child("Elsewhere");
	std::vector<WidgetButtonSelection*> tabs;
	for (SceneObject* const parent : {&row, &row, &elsewhere})
		tabs.push_back(dynamic_cast<WidgetButtonSelection*>(&make("tab", *parent)));
	for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->object().set_position({200 * float(i) - 200, 0, 0});
	tabs[0]->set_selected(true);
	tabs[2]->set_selected(true);
	Player::step(3);
	Player::click(*tabs[1]->TransformButton());
	CHECK((!tabs[0]->IsSelected() && tabs[1]->IsSelected() && tabs[2]->IsSelected()));
}

TEST_CASE_FIXTURE(Fixture,
                  "a widget that returns from a dismissal has its full size and receives events again")
{
	widget.shrink_on_dismiss();
	widget.show();
	for (const std::string way : {"shown", "uncovered", "switched on after it has gone"}) {
		CAPTURE(way);
		widget.dismiss();
		Player::step(10);
		if (way == "shown") {
			widget.show();
		} else if (way == "uncovered") {
			root.object().set_active(false);
			root.object().set_active(true);
		} else {
			Player::step(60);
			REQUIRE_FALSE(widget.object().active_self());
			widget.object().set_active(true);
		}
		Player::step(60);
		CHECK(widget.IsShowing());
		CHECK(widget.object().scale().x == 1);
		widget.take_calls();
		Main::on_main_unpause_event();
		CHECK(widget.take_calls() == "r");
	}
}

TEST_CASE_FIXTURE(Fixture, "unlocking a widget leaves the locks of the widgets inside it alone")
{
	Probe& inner = widget.object().add_child("Inner").add<Probe>();
	UIButton& button = inner.object().add<UIButton>();
	widget.show();
	inner.disable_input(SceneNode(&root));
	widget.disable_input(SceneNode(&root));
	widget.enable_input(SceneNode(&root));
	CHECK_FALSE(button.is_enabled());
	inner.enable_input(SceneNode(&root));
	CHECK(button.is_enabled());
}
