// Keeps taps from doing what the player did not mean.
#pragma once

#include "engine/values/math.h"

namespace engine {

// Call one of these when a piece of the interface goes without being asked to. A tap in the half second after
// that was meant for the piece, so it reaches nothing of what appears in its place. A touch that is already
// down goes on.
void ignore_late_taps(); // anywhere
void ignore_late_taps(const Rect& screen_area);

// Call this when a tap may have put something else under the finger. For half a second a second tap at the
// same place still belongs to the first, and is ignored.
void ignore_second_tap();

// Whether a touch that begins now at this screen point is to be ignored.
bool is_late_tap(Vec2 screen_point);

} // namespace engine
