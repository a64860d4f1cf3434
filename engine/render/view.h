// The portrait view and how it lies in the window.
#pragma once

#include "engine/core/math.h"

namespace engine {

// 720 by 1280 units, fitted into any window: one axis fills it, the other shows more of the world beyond.
//	units			count from the middle of the view, upwards, like positions of the scene
//	screen points	count pixels from the lower left corner of the window, upwards
class View {
public:
	static constexpr float WIDTH = 720, HEIGHT = 1280;
	static constexpr Rect BOUNDS{-WIDTH / 2, -HEIGHT / 2, WIDTH, HEIGHT};

	explicit View(Vec2 window = {WIDTH, HEIGHT});
	static View& main(); // that of the game's window; there is one without a window too

	Vec2 window() const { return m_window; } // in pixels
	float scale() const { return m_scale; }  // pixels a unit
	Vec2 middle() const { return m_middle; } // a whole pixel, so that what is drawn stays sharp

	Vec2 to_units(Vec2 screen_point) const { return (screen_point - m_middle) / m_scale; }
	Vec2 to_screen(Vec2 units) const { return m_middle + units * m_scale; }
	Vec2 from_mouse(Vec2 mouse) const { return {mouse.x, m_window.y - mouse.y}; } // to a screen point

private:
	Vec2 m_window, m_middle;
	float m_scale;
};

} // namespace engine
