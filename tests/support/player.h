// Touches the interface as a player does.
#pragma once

#include "engine/core/math.h"
#include "engine/input/input.h"

#include <string>

namespace engine {
class SceneObject;
}

// Places are units of the view, from its middle upwards. Every operation runs the frames that it needs.
struct Player {
	static void step(int frames = 1, float delta = 1 / 60.f);
	static engine::Vec2 place_of(const engine::SceneObject& object); // where it is seen

	static void press(engine::Vec2 place);
	static void press(const engine::SceneObject& object) { press(place_of(object)); }
	static void move(engine::Vec2 place, int frames = 1); // evenly
	static void release();
	static void click(engine::Vec2 place);
	static void click(const engine::SceneObject& object) { click(place_of(object)); }
	static void drag(engine::Vec2 from, engine::Vec2 to, int frames = 10);
	static void tap(engine::Key key);
	static void type(const std::string& text);
};
