// Keeps taps from doing what the player did not mean.
#pragma once

#include "engine/values/math.h"

namespace engine {

class SceneObject;

// Call one of these when a piece of the interface goes or changes its place. A tap in the half second after
// that was meant for the piece, so it reaches nothing of what appears there. A touch elsewhere ends this: the
// player has seen what is there now. A touch that is already down goes on.
void ignore_late_taps(); // anywhere
void ignore_late_taps(const Rect& screen_area);
void ignore_late_taps(SceneObject& page); // on the page and what is inside it, but not on what covers it
void ignore_second_tap(); // where the last touch began: a double tap belongs to what its first tap has hit

// Returns true if a tap that begins now at this screen point is late. A drag never is: it is meant for what
// it moves.
bool is_late_tap(Vec2 screen_point);
void stop_ignoring_taps(); // called for each touch that is not late

} // namespace engine
