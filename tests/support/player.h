// Simulates a player's touches and key presses in tests.
#pragma once

#include "engine/input/input.h"
#include "engine/values/math.h"

#include <string>

namespace engine {
class SceneObject;
}

// Positions are in view units from the centre of the view, with y up. Each function steps the frames it
// needs.
struct Player {
	static void step(int frames = 1, float delta = 1 / 60.f);
	static engine::Vec2 place_of(const engine::SceneObject& object); // the object's position in the view

	static void press(engine::Vec2 place);
	static void press(const engine::SceneObject& object) { press(place_of(object)); }
	static void move(engine::Vec2 place, int frames = 1); // in equal steps
	static void release();
	static void click(engine::Vec2 place);
	static void click(const engine::SceneObject& object) { click(place_of(object)); }
	static void drag(engine::Vec2 from, engine::Vec2 to, int frames = 10);
	static void tap(engine::Key key);
	static void type(const std::string& text);
};
