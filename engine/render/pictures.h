// Makes the pictures that the atlas holds.
#pragma once

#include "engine/render/atlas.h"

namespace engine {

struct Sprite;

Pixels make_sprite(const Sprite& sprite, int size);            // a square cell of that many pixels
Pixels make_letter(uint32_t glyph, float size, float outline); // with an outline: that alone, filled
// The upper left quarter of an ellipse, with a margin in which nothing stands.
Pixels make_corner(float radius_x, float radius_y, int margin = 0);
Pixels make_shadow(float radius, float blur); // the upper left corner of a blurred edge
Pixels make_glow(int size);
Pixels make_tip(int size); // a triangle that points down

// How far a shadow's corner reaches outside the shape, in its pixels.
int shadow_reach(float blur);

} // namespace engine
