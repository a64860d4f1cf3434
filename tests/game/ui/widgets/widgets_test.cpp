// How widgets come and go, and what they share with screens and popups.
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

// Writes down what happens to it.
struct Probe : WidgetDragDrop {
	COMPONENT(Probe, WidgetDragDrop)
	ACTIONS(on_probe_click)
	std::string told;
	double seconds_left = 0;
	std::string take() { return std::exchange(told, {}); }
	void refresh() override { told += "r"; }
	void send_events_on_show() override { told += "S"; }
	void send_events_on_dismiss() override { told += "D"; }
	void on_timer_changed(Label, double) override { told += "t"; }
	void on_timer_complete(Label) override { told += "T"; }
	double get_timer_seconds(Label) override { return seconds_left; }
	void on_probe_click() { told += "c"; }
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

TEST_CASE_FIXTURE(Fixture, "a widget without tweens comes and goes at once")
{
	widget.show();
	CHECK(widget.IsIdle());
	widget.show(); // again: one refresh for all
	Player::step();
	CHECK(widget.take() == "Sr");
	widget.dismiss();
	widget.dismiss();
	CHECK(widget.take() == "D");
	CHECK(!widget.object().active_self());
}

TEST_CASE_FIXTURE(Fixture, "a transition lasts as long as its tweens, and a new one takes its place")
{
	widget.add_tweens(0.5f);
	widget.show();
	CHECK(widget.IsShowInProgress());
	Player::step(40);
	CHECK(widget.IsIdle());
	CHECK(widget.take() == "rSr");

	widget.dismiss();
	Player::step(10);
	CHECK(widget.IsDismissInProgress());
	widget.show(); // the dismissal never completes
	Player::step(40);
	CHECK(widget.take() == "Sr");
	CHECK(widget.IsIdle());
	widget.dismiss(true);
	CHECK(widget.take() == "D");

	root.object().set_active(false); // nobody could see the tweens
	widget.show();
	CHECK(widget.IsIdle());
	CHECK(widget.take() == "");
	widget.dismiss();
	CHECK(widget.take() == "D");
}

TEST_CASE_FIXTURE(Fixture, "it refreshes when the game goes on, and not once it was dismissed")
{
	widget.show();
	Player::step();
	widget.take();
	Main::on_main_unpause_event();
	CHECK(widget.take() == "r");
	widget.dismiss();
	widget.take();
	Main::on_main_unpause_event();
	CHECK(widget.take() == "");
}

TEST_CASE_FIXTURE(Fixture, "a lock keeps the finger away from all of it, and ends with its routine")
{
	SceneObject &plain = widget.object().add_child("Plain"), &clicked = widget.object().add_child("Button");
	BoxCollider2D &area = plain.add<BoxCollider2D>(), &own = clicked.add<BoxCollider2D>(),
	              &drag_area = widget.object().add<BoxCollider2D>();
	UIButton& button = clicked.add<UIButton>();
	button.on_click().add(&widget, "on_probe_click");
	widget.set_collider(drag_area);
	widget.show();
	CHECK(widget.BoxColliders2D().size() == 2); // the button's is its own
	CHECK(widget.get_button("on_probe_click") == &button);
	CHECK(widget.get_button("on_other_click") == nullptr);

	widget.disable_input(&widget, widget.start_routine(widget.wait(0.2)));
	CHECK((!area.is_enabled() && !drag_area.is_enabled() && !button.is_enabled() && own.is_enabled_self()));
	Player::step(60); // nobody asked
	CHECK((area.is_enabled() && drag_area.is_enabled() && button.is_enabled()));

	const auto start_waiting = [&] { return widget.start_routine(widget.wait(0.2)); };
	widget.start_routine(widget.disable_input(&widget, start_waiting)); // before the routine is there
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

TEST_CASE_FIXTURE(Fixture, "count-downs tick the more seldom, the longer they last")
{
	UILabel& label = widget.object().add_child("Label").add<UILabel>();
	widget.show();
	widget.start_timer(&label, 0);
	CHECK(label.text() == "-");

	const std::pair<double, int> cases[] = {{100'000, 1}, {5'000, 6}, {100, 122}}; // in 61 seconds
	for (const auto& [seconds, ticks] : cases) {
		widget.seconds_left = seconds;
		widget.start_timer(&label);
		Player::step();
		widget.take();
		for (int i = 0; i < 610; ++i) Loop::current().step(0.1f);
		CHECK(int(widget.take().size()) == doctest::Approx(ticks).epsilon(0.05));
	}
	widget.seconds_left = 0;
	for (int i = 0; i < 16; ++i) Loop::current().step(0.1f);
	CHECK(widget.take() == "tT");
	CHECK(label.text() == "-");
	widget.seconds_left = 100;
	widget.start_timer(&label);
	widget.stop_timer(&label);
	Player::step(60);
	CHECK(widget.take() == "");
}

TEST_CASE_FIXTURE(Fixture, "whoever ends a drag, nothing is being dragged")
{
	Probe& other = root.object().add_child("Other").add<Probe>();
	widget.on_drag_drop_start();
	CHECK(WidgetDragDrop::Current() == &widget);
	other.on_drag_drop_end();
	CHECK(WidgetDragDrop::Current() == nullptr);
}

TEST_CASE_FIXTURE(Fixture, "buttons change their face, and of tabs on one parent only one is selected")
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

TEST_CASE_FIXTURE(Fixture, "a widget whose dismissal is interrupted is whole and listens again")
{
	widget.shrink_on_dismiss();
	widget.show();
	for (const bool is_covered : {false, true}) {
		CAPTURE(is_covered);
		widget.dismiss();
		Player::step(10);
		if (is_covered) {
			root.object().set_active(false);
			root.object().set_active(true);
		} else {
			widget.show();
		}
		Player::step(60);
		CHECK(widget.IsShowing());
		CHECK(widget.object().scale().x == 1);
		widget.take();
		Main::on_main_unpause_event();
		CHECK(widget.take() == "r");
	}
}

TEST_CASE_FIXTURE(Fixture, "unlocking a piece leaves the locks of its widgets alone")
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
