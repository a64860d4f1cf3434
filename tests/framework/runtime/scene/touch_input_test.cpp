// The framework's touch events, and the entry of one line of text.
#include "engine/core/loop.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/ui_camera.h"
#include "engine/ui/widget.h"
#include "framework/runtime/lifecycle/engine_event_manager.h"
#include "framework/runtime/scene/component_extensions.h"
#include "framework/runtime/scene/game_helper.h"
#include "framework/runtime/scene/input_manager.h"
#include "framework/runtime/scene/simple_text_input.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

using namespace hadrix;
using engine::TouchPhase;
using engine::Vec2;

namespace {

struct InputLog : engine::Living {
	std::vector<TouchResults> frames; // the touches of each event
	std::string text;                 // the results of text entries, each followed by a full stop
	void on_touches(TouchResults& touches) { frames.push_back(touches); }
	void on_text(const std::string& entered) { text += entered + "."; }
	size_t take_count() { return std::exchange(frames, {}).size(); }
};

// Lets only touches at the left edge pass.
struct OnlyTheCorner : IInputLayer {
	int asked = 0;
	bool should_continue_processing(TouchResults& touches) override
	{
		++asked;
		return touches.back().ScreenTouchPosition.x < 210;
	}
};

void close_entry(float) { SimpleTextInput::invoke_input_finished("closed by code"); }

engine::SceneObject& touchable(engine::SceneObject& root, const char* name, int layer)
{
	engine::SceneObject& object = root.add_child(name);
	object.layer = layer;
	object.add<engine::UIWidget>().set_size({100, 100});
	object.add<engine::BoxCollider2D>();
	return object;
}

} // namespace

TEST_CASE("Touches are reported with the object that they hit, unless a layer or a blocked area refuses them")
{
	const Vec2 middle{360, 640}, corner{205, 205};
	engine::SceneObject& root = engine::UIRoot::make(engine::Loop::current().root()).object();
	engine::SceneObject& button = touchable(root, "button", engine::Layer::UI);
	touchable(root, "glass", InputManager::IGNORE_RAYCAST_LAYER);
	InputManager& manager = InputManager::Instance();
	OnlyTheCorner layer;
	InputManager::add_input_layer(&layer);
	InputManager::add_input_layer(&layer);
	Player::step(30);
	CHECK(InputManager::TimeSinceLastTouch() > 0.4f);
	InputManager::simulate_touch(corner, TouchPhase::Began); // there is no listener yet
	CHECK(InputManager::TimeSinceLastTouch() == 0);
	CHECK(layer.asked == 0);

	InputLog log;
	InputManager::OnTouchResultEvent().add<&InputLog::on_touches>(&log);
	InputManager::simulate_touch(corner, TouchPhase::Began);
	InputManager::simulate_touch(middle, TouchPhase::Began);
	CHECK(layer.asked == 2);
	REQUIRE(log.frames.size() == 1);
	CHECK(log.frames[0].size() == 1);
	CHECK(log.frames[0][0].TouchIndex == 0);
	CHECK_FALSE(log.frames[0][0].TouchedObject);
	CHECK(log.take_count() == 1);
	InputManager::remove_input_layer(&layer);

	Player::press({0, 0});
	REQUIRE(log.frames.size() == 1);
	CHECK(log.frames[0][0].TouchedObject.get() == &button);
	CHECK(log.frames[0][0].RaycastCamera);
	InputManager::simulate_touch(corner, TouchPhase::Moved); // is listed after the touch that is still held
	CHECK(log.frames[1][1].TouchIndex == 1);
	CHECK(log.frames[1][1].Phase == TouchPhase::Moved);
	Player::release();
	Player::step();
	log.take_count();

	CHECK(GameHelper::get_object_from_screen_position(middle, 1u << engine::Layer::UI) == &button);
	CHECK(GameHelper::get_object_from_screen_position(middle, 1u << engine::Layer::WORLD) == nullptr);
	const std::vector<engine::Component*> buttons{&button.add<engine::UIButton>(), nullptr};
	ComponentExtensions::set_enabled(buttons, false);
	CHECK(GameHelper::get_object_from_screen_position(middle, 1u << engine::Layer::UI) == nullptr);
	ComponentExtensions::set_enabled(buttons, true);

	manager.set_invalid_bounds("key", {200, 200, 10, 10});
	for (const Vec2 blocked : {corner, {205, 200}}) InputManager::simulate_touch(blocked, TouchPhase::Began);
	CHECK(log.take_count() == 0);
	manager.set_invalid_bounds("key", {0, 650}, {400, 0}); // replaces the area; given by two corners
	CHECK_FALSE(manager.is_input_valid({15, 100}));
	CHECK(manager.is_input_valid({15, 651}));
	CHECK(GameHelper::get_object_from_screen_position(middle, ~0u) == nullptr); // blocked as well
	manager.remove_invalid_rect("key");
	InputManager::simulate_touch(corner, TouchPhase::Began);
	CHECK(log.take_count() == 1);
}

TEST_CASE("Text entry returns the typed text, or the old one if cancelled, and calls each listener once")
{
	InputLog log;
	const auto ask = [&](const char* text) {
		SimpleTextInput::on_input_finished_event.add<&InputLog::on_text>(&log);
		SimpleTextInput::start_input(text);
	};
	ask("Ada");
	SimpleTextInput::start_input("ignored");
	Player::type(" L");
	Player::tap(engine::Key::Return);
	Player::step();
	CHECK(log.text == "Ada L.");
	ask("Bob");
	Player::type("by");
	Player::tap(engine::Key::Escape);
	Player::step();
	CHECK(log.text == "Ada L.Bob.");
	auto& frames = EngineEventManager::Instance().on_engine_update_event;
	frames.add<&close_entry>(); // runs before the entry checks its keyboard
	ask("Cleo");
	Player::step();
	frames.remove<&close_entry>();
	CHECK(engine::TextEntry::current() == nullptr);
	CHECK(log.text == "Ada L.Bob.closed by code.");
}
