// The hand that shows a drag in tutorial steps and hints. It is moved by a position tween.
#pragma once

#include "engine/values/math.h"

namespace engine {
class TweenValues;
}

namespace game {
class WidgetCandy;
}

// All functions ignore a null tween.
namespace game::DragPrompt {

// Puts a copy of the candy under the hand, as large as the candy is on the board. Null removes the copy.
void carry(engine::TweenValues* tween, const WidgetCandy* candy);
// Sets the tween's start and end to two world positions.
void aim(engine::TweenValues* tween, engine::Vec3 from, engine::Vec3 to);
// Shows the hand as it drags the candy from its cell to a world position. Hides it if the candy is null.
void play(engine::TweenValues* tween, const WidgetCandy* candy, engine::Vec3 to);

} // namespace game::DragPrompt
