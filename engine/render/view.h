// The portrait view and its placement in the window.
#pragma once

#include "engine/values/math.h"

namespace engine {

// The view is 720 by 1280 units, scaled to fit the window. Spare window area shows more of the scene.
//	units			are measured from the centre of the view, with y up, like scene positions
//	screen points	are pixels from the lower left corner of the window, with y up
class View {
public:
	static constexpr float WIDTH = 720, HEIGHT = 1280;
	static constexpr Rect BOUNDS{-WIDTH / 2, -HEIGHT / 2, WIDTH, HEIGHT};

	explicit View(Vec2 window = {WIDTH, HEIGHT});
	static View& main(); // The view of the game's window; also valid without a window.

	Vec2 window() const { return m_window; } // in pixels
	float scale() const { return m_scale; }  // pixels per unit
	Vec2 middle() const { return m_middle; } // rounded to whole pixels to keep pictures sharp

	Vec2 to_units(Vec2 screen_point) const { return (screen_point - m_middle) / m_scale; }
	Vec2 to_screen(Vec2 units) const { return m_middle + units * m_scale; }
	Vec2 from_mouse(Vec2 mouse) const { return {mouse.x, m_window.y - mouse.y}; } // to a screen point

private:
	Vec2 m_window, m_middle;
	float m_scale;
};

} // namespace engine
