// What a panel draws: pictures and texts in order, ready to be handed over.
#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <vector>

namespace engine {

class Atlas;
class Screen;
class TextLayout;
struct Image;
struct Shape;
enum class Coloring : uint8_t;

// Where a thing stands, in units from the middle of the view, upwards.
struct Place {
	Vec2 position; // of its middle
	Vec2 scale{1, 1};
	float turn = 0; // degrees, counter-clockwise
	// The part of the scale that lasts (a board cell shown at one half). Pictures are made for it, and while
	// the scale equals it and nothing turns, they are copied pixel for pixel. Leave passing scales out of it.
	float detail = 1;
	float lean = 0; // degrees that its upright is turned further: what is turned in space is not square
};

// Shows a part of a thing: of a bar, or of a pie from its top, clockwise.
struct Part {
	enum From : uint8_t { Left, Right, Bottom, Top, Pie };
	float amount = 1;
	From from = Left;
	bool is_inverted = false; // a pie that goes the other way round
};

// As the renderer takes it, but with places of the texture in pixels.
struct Vertex {
	float x, y;
	uint32_t color;
	float u, v;
};

// Build it when something in the panel changed or when it is stale, and hand it over each frame:
//	if (m_is_changed || m_list.is_stale(screen)) {
//		m_list.begin(screen);
//		for (Widget* widget : m_widgets) widget->draw(m_list);
//	}
//	screen.draw(m_list);
class DrawList {
public:
	// These hold for the whole list and may change without building it again.
	int queue = 0; // lists of a lower queue are drawn first, equal ones in the order of handing over
	float alpha = 1;
	bool is_clipped = false;
	Rect clip; // in units, from the middle of the view, upwards

	void begin(Screen& screen);                // empties the list
	bool is_stale(const Screen& screen) const; // never built, or its pictures have been replaced
	int count() const { return m_count; }      // of things drawn

	// Sizes are units before scaling; colours multiply, and alpha fades.
	void image(const Image* image, const Place& place, Vec2 size, Color color = {}, Part part = {});
	// Draws a sprite in grey or as a silhouette. Shapes have no such forms and are skipped.
	void image(const Image* image, const Place& place, Vec2 size, Color color, Coloring coloring);
	// The first letters of a text, all of them when the number is negative. Without colours it takes those of
	// its style; the effect is its outline, or its shadow when it has no outline.
	void text(const TextLayout& text, const Place& place, int letters = -1);
	void text(const TextLayout& text, const Place& place, Color color, Color effect, int letters = -1);
	// Adds all that another list holds, scaled about the middle of the view. A stale list adds nothing.
	void append(const DrawList& other, float scale);

private:
	friend class Painter;
	friend class Screen;
	std::vector<Vertex> m_vertices; // four a quad: upper left, upper right, lower left, lower right
	Atlas* m_atlas = nullptr;
	int m_generation = -1;        // of the atlas when the list was built
	int m_deliveries = 0;         // of the atlas when the list was built
	bool m_has_stand_ins = false; // for sprites that were still being made
	int m_count = 0;
};

} // namespace engine
