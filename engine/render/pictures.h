// Rasterises what the atlas holds. All sizes are pixels.
#pragma once

#include "engine/render/atlas.h"

namespace engine {

class Fonts;
struct Sprite;

// Returns a square cell of that size. The form with fonts may run on any thread that owns those fonts.
Pixels make_sprite(const Sprite& sprite, int size);
Pixels make_sprite(const Sprite& sprite, int size, Fonts& fonts);
// With an outline, returns the letter widened by it, to be drawn beneath the letter itself.
Pixels make_letter(uint32_t glyph, float size, float outline);
// Returns the upper left quarter of an ellipse, with a transparent margin above and to the left.
Pixels make_corner(float radius_x, float radius_y, int margin = 0);
Pixels make_shadow(float radius, float blur); // The upper left corner of a blurred rounded rectangle.
Pixels make_glow(int size);
Pixels make_tip(int size); // A triangle that points down.

// Returns how far a shadow with that blur reaches outside its shape.
int shadow_reach(float blur);

} // namespace engine
