// Finds what a finger can reach in the running game, from the colliders of the scene.
#pragma once

#include "engine/objects/living.h"
#include "engine/values/math.h"

#include <string>
#include <vector>

namespace engine {
class Random;
class SceneObject;
} // namespace engine

struct TouchTarget {
	engine::Ref<engine::SceneObject> object;
	engine::Vec2 place; // in view units; a touch there reaches the object
	std::string name;   // the screen or popup around it, then its actions or else its own name
	bool is_button = false;
};

// Returns the colliders that are in view and not covered. One whose middle is covered is tried at a few
// random points.
std::vector<TouchTarget> find_touch_targets(engine::Random& random);
