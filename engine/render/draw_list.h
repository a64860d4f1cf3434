// The vertices of a panel's pictures and texts, in drawing order.
#pragma once

#include "engine/values/math.h"

#include <cstdint>
#include <vector>

namespace engine {

class Atlas;
class Screen;
class TextLayout;
struct Image;
enum class Coloring : uint8_t;

// Bends the picture of an animal that faces left. Distances are fractions of the picture's size.
struct Bend {
	float stride = 0; // how far the front and the hind feet move apart, or if negative, together
	float step = 0;   // how high the front feet are lifted, or if negative, the hind feet
	float nod = 0;    // how far the head dips
	bool operator==(const Bend&) const = default;
};

// The placement of a picture or text, in units from the centre of the view, with y up.
struct Place {
	Vec2 position; // of its centre
	Vec2 scale{1, 1};
	float turn = 0; // degrees, counter-clockwise
	// The scale at which pictures are rasterised: the resting scale, without animations. While `scale` equals
	// it and there is no rotation, pictures are copied pixel for pixel.
	float detail = 1;
	float lean = 0; // extra rotation of the vertical axis in degrees; shears objects rotated in 3D
	Bend bend{};    // Only sprites bend: shapes, sliced sprites and texts ignore it.
};

// The visible fraction of a picture: a bar filled from one side, or a pie filled clockwise from the top.
struct Part {
	enum From : uint8_t { Left, Right, Bottom, Top, Pie };
	float amount = 1;
	From from = Left;
	bool is_inverted = false; // fills a pie counter-clockwise
};

// Has the layout of the renderer's vertex. In a draw list, u and v are in pixels.
struct Vertex {
	float x, y;
	uint32_t color;
	float u, v;
};

// A picture that is drawn many times in one list, as particles are. Its vertices are computed only once.
class Stamp {
	friend class DrawList;
	std::vector<Vertex> m_vertices; // in pixels around its centre
};

// Rebuild the list when its content changed or it is stale, and pass it to the screen every frame:
//	if (m_is_changed || m_list.is_stale(screen)) {
//		m_list.begin(screen);
//		for (Widget* widget : m_widgets) widget->draw(m_list);
//	}
//	screen.draw(m_list);
class DrawList {
public:
	// These members apply to the whole list and can be changed without rebuilding it.
	int queue = 0; // Lower queues are drawn first, equal ones in the order of the Screen::draw() calls.
	float alpha = 1;
	bool is_clipped = false;
	Rect clip; // in units from the centre of the view, with y up

	void begin(Screen& screen);                // empties the list
	bool is_stale(const Screen& screen) const; // true if never built, or its pictures were replaced
	int count() const { return m_count; }      // number of pictures and texts

	// Sizes are in units before scaling. The colour multiplies the picture. A null image is ignored.
	void image(const Image* image, const Place& place, Vec2 size, Color color = {}, Part part = {});
	// Draws a sprite in grey or as a silhouette. Shapes have no such forms and are skipped.
	void image(const Image* image, const Place& place, Vec2 size, Color color, Coloring coloring);
	// Prepares a picture for repeated drawing in this list, until the next begin(). Draw it only at places
	// that have the same `detail`.
	Stamp make_stamp(const Image* image, Vec2 size, float detail);
	void image(const Stamp& stamp, const Place& place, Color color);
	// Colours default to those of the text's style; `effect` is the colour of the outline, or of the shadow
	// if there is no outline.
	void text(const TextLayout& text, const Place& place);
	void text(const TextLayout& text, const Place& place, Color color, Color effect);
	// Appends another list, scaled about the view's centre. Ignores a list of another atlas generation.
	void append(const DrawList& other, float scale);
	void append(const DrawList& other); // unchanged; this list becomes stale when `other` does

private:
	friend class Painter;
	friend class Screen;
	std::vector<Vertex> m_vertices; // four per quad: upper left, upper right, lower left, lower right
	Atlas* m_atlas = nullptr;
	int m_generation = -1;        // of the atlas when the list was built
	int m_deliveries = 0;         // of the atlas when the list was built
	bool m_has_stand_ins = false; // true if a sprite was not ready
	int m_count = 0;
};

} // namespace engine
