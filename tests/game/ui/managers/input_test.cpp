// Input states, clicks of a held button, and StateTimer.
#include "engine/core/loop.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button.h"
#include "game/ui/base/state_timer.h"
#include "game/ui/helpers/on_click_repeater.h"
#include "game/ui/managers/input_handler.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

using namespace game;
using namespace engine;

static std::string s_states;
static void note_state(game::InputState, game::InputState state)
{
	s_states += std::string(name_of(state)) + " ";
}
static void note_back() { s_states += "back "; }

TEST_CASE("a touch goes through its input states, one state a frame")
{
	Loop::current().root().add<InputHandler>();
	InputHandler::on_input_changed_event.add<&note_state>();
	InputHandler::on_input_back_button_event.add<&note_back>();
	Player::step(60);
	CHECK(InputHandler::IdleTime() == doctest::Approx(1).epsilon(0.05));
	Player::press({0, 0});
	Player::step(3);
	CHECK(InputHandler::IdleTime() == 0);
	Player::move({100, 0}, 5);
	Player::release();
	Player::tap(Key::Escape);
	Player::step(2);
	CHECK(s_states == "None NewTouch Hold Drag Release back None ");
}

TEST_CASE("a held button repeats its click")
{
	UIRoot& root = UIRoot::make(Loop::current().root());
	SceneObject& object = root.object().add_child("Button");
	object.add<UIWidget>();
	object.add<BoxCollider2D>();
	int clicks = 0;
	object.add<UIButton>().on_click().add([&] { ++clicks; });
	OnClickRepeater& repeater = object.add<OnClickRepeater>();
	repeater.set_Delay(0.5f);
	repeater.set_ClickRate(0.1f);
	Player::step(2);
	Player::press(object);
	Player::step(20);
	CHECK(clicks == 0);
	Player::step(25); // three quarters of a second in all
	CHECK(clicks == 3);
	object.set_active(false);
	Player::step(30);
	CHECK(clicks == 3);
}

TEST_CASE("StateTimer waits for its delay, returns its progress and can be skipped")
{
	StateTimer timer;
	timer.begin(0.5f, 0.25f);
	CHECK(timer.tick() == doctest::Approx(-0.5));
	for (int i = 0; i < 5; ++i) Loop::current().step(0.1f);
	CHECK(timer.tick() == doctest::Approx(0.5));
	CHECK((!timer.IsDone() && !timer.process_skip(false) && timer.IsDone()));
}
