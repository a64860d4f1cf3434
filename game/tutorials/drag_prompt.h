// The hand that shows a drag in tutorial steps and hints. It is moved by a position tween.
#pragma once

#include "engine/values/math.h"

namespace engine {
class TweenValues;
}

namespace game::DragPrompt {

// Sets the tween's start and end to two world positions. Both functions ignore a null tween.
void aim(engine::TweenValues* tween, engine::Vec3 from, engine::Vec3 to);
// Also activates the tween's object and plays the tween from its start.
void play(engine::TweenValues* tween, engine::Vec3 from, engine::Vec3 to);

} // namespace game::DragPrompt
