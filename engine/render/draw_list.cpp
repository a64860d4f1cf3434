#include "engine/render/draw_list.h"

#include "engine/render/atlas.h"
#include "engine/render/fonts.h"
#include "engine/render/look.h"
#include "engine/render/pictures.h"
#include "engine/render/screen.h"
#include "engine/render/text_layout.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {

static uint32_t pack(const Color& color) { return __builtin_bswap32(color.to_rgba()); }

static uint32_t mix(uint32_t from, uint32_t to, float part)
{
	uint32_t result = 0;
	for (int shift = 0; shift < 32; shift += 8) {
		const float a = float(from >> shift & 255), b = float(to >> shift & 255);
		result |= uint32_t(a + (b - a) * part + 0.5f) << shift;
	}
	return result;
}

static uint32_t multiply(uint32_t a, uint32_t b)
{
	if (a == 0xFFFFFFFF) return b;
	uint32_t result = 0;
	for (int shift = 0; shift < 32; shift += 8)
		result |= ((a >> shift & 255) * (b >> shift & 255) + 127) / 255 << shift;
	return result;
}

// Rounds halves upwards. std::floor is a library call on plain x86-64, and this runs for every vertex.
static float whole(float value)
{
	constexpr float ALL_WHOLE = 1 << 23; // Larger floats have no fraction.
	value += 0.5f;
	if (!(std::abs(value) < ALL_WHOLE)) return value;
	const int truncated = int(value);
	return float(truncated - (float(truncated) > value));
}

namespace {

struct Box {
	float left, top, right, bottom;

	float width() const { return right - left; }
	float height() const { return bottom - top; }
	Vec2 size() const { return {width(), height()}; }
	Box inset(float by) const { return {left + by, top + by, right - by, bottom - by}; }
};

// Two colours and how they change over a box.
struct Shade {
	uint32_t from, to;
	bool is_across = false;
	Box box{};

	uint32_t at(float x, float y) const
	{
		if (from == to) return from;
		const float part = is_across ? (x - box.left) / box.width() : (y - box.top) / box.height();
		return mix(from, to, std::clamp(part, 0.f, 1.f));
	}
};

// Scales, rotates and moves vertices to a place in the view. They come in pixels from the picture's centre.
class Placing {
public:
	Placing(const Place& place, const Atlas& atlas)
	    : m_centre(Vec2{place.position.x, -place.position.y} * atlas.scale()),
	      m_scale(place.scale / place.detail),
	      m_is_snapped(place.turn == 0 && place.lean == 0 && atlas.takes_whole_pixels())
	{
		constexpr float DEGREE = std::numbers::pi_v<float> / 180;
		const float turn = place.turn * DEGREE, upright = (place.turn + place.lean) * DEGREE;
		if (turn != 0) m_right = {std::cos(turn), -std::sin(turn)};
		m_down = upright == turn ? Vec2{-m_right.y, m_right.x} : Vec2{std::sin(upright), std::cos(upright)};
	}

	void apply(Vertex& vertex) const
	{
		const float x = vertex.x * m_scale.x, y = vertex.y * m_scale.y;
		vertex.x = m_centre.x + x * m_right.x + y * m_down.x;
		vertex.y = m_centre.y + x * m_right.y + y * m_down.y;
		if (m_is_snapped) vertex.x = whole(vertex.x), vertex.y = whole(vertex.y);
	}

private:
	Vec2 m_centre, m_scale, m_right{1, 0}, m_down;
	bool m_is_snapped;
};

} // namespace

// Draws one picture or text: builds its quads in pixels from its upper left corner, cuts off what a partial
// picture hides, then moves them to their place in the view.
class Painter {
public:
	enum class Use { Once, Stamp }; // A stamp's quads stay around its centre: call center(), not finish().
	Painter(DrawList& list, const Place& place, Vec2 size, Use use = Use::Once);

	void image(const Image& image, const Color& color);
	void sprite(const Image& image, uint32_t color, Coloring coloring = Coloring::Original);
	void text(const TextLayout& text, const Color& color, const Color& effect);
	void cut(const Part& part);
	void center(); // makes positions relative to the centre
	void finish(); // moves the quads to their place

private:
	using Region = Atlas::Region;
	enum Corners { ALL, UPPER, LOWER }; // the others are square

	void quad(const Box& box, const Region& region, const Box& part, const Shade& shade);
	void quad(const Box& box, const Region& region, uint32_t color);
	void fill(const Box& box, const Shade& shade);
	void shape(const Shape& shape, const Color& color);
	void rounded(const Box& box, Vec2 radius, const Shade& shade, Corners corners = ALL);
	void patches(const Box& box, const Region& corner, float ratio, const Shade& shade, Corners corners,
	             bool is_hollow = false);
	void shadow(const Shape& shape, float radius, const Color& color);
	const Region& sprite_region(const Image& image, int size, Coloring coloring);
	void bent(const Box& box, const Region& region, uint32_t color);
	void sliced(const Image& image, uint32_t color);
	void letters(const TextLayout& text, Vec2 offset, float outline, uint32_t color, bool has_codes);
	void cut(const std::vector<Vertex>& whole, std::initializer_list<Vec3> sides);

	DrawList& m_list;
	Atlas& m_atlas;
	const Place& m_place;
	size_t m_first;     // index of its first vertex in the list
	float m_pixels;     // pixels per unit, at the scale at which it is rasterised
	bool m_is_straight; // copied pixel for pixel
	Box m_box;          // its rectangle, in pixels from its upper left corner
	Vec2 m_corner;      // that corner in the view; unused unless it is straight
};

Painter::Painter(DrawList& list, const Place& place, Vec2 size, Use use)
    : m_list(list),
      m_atlas(*list.m_atlas),
      m_place(place),
      m_first(list.m_vertices.size()),
      m_pixels(m_atlas.scale() * place.detail),
      m_is_straight(use == Use::Once && place.turn == 0 && place.lean == 0 && place.bend == Bend{} &&
                    place.scale == Vec2{place.detail, place.detail})
{
	const Vec2 middle = Vec2{place.position.x, -place.position.y} * m_atlas.scale();
	const Vec2 half = size * (m_pixels / 2);
	if (m_is_straight) { // Both edges are rounded to whole pixels, so that neighbouring pictures touch.
		m_corner = {whole(middle.x - half.x), whole(middle.y - half.y)};
		m_box = {0, 0, whole(middle.x + half.x) - m_corner.x, whole(middle.y + half.y) - m_corner.y};
	} else {
		m_box = {0, 0, whole(half.x * 2), whole(half.y * 2)};
	}
}

void Painter::quad(const Box& box, const Region& region, const Box& part, const Shade& shade)
{
	if (region.width <= 0 || box.right <= box.left || box.bottom <= box.top) return;
	const float left = region.x + part.left, right = region.x + part.right;
	const float top = region.y + part.top, bottom = region.y + part.bottom;
	const uint32_t first = shade.at(box.left, box.top), last = shade.at(box.right, box.bottom);
	std::vector<Vertex>& vertices = m_list.m_vertices;
	vertices.emplace_back() = {box.left, box.top, first, left, top};
	vertices.emplace_back() = {box.right, box.top, shade.is_across ? last : first, right, top};
	vertices.emplace_back() = {box.left, box.bottom, shade.is_across ? first : last, left, bottom};
	vertices.emplace_back() = {box.right, box.bottom, last, right, bottom};
}

void Painter::quad(const Box& box, const Region& region, uint32_t color)
{
	quad(box, region, {0, 0, region.width, region.height}, {color, color});
}

void Painter::fill(const Box& box, const Shade& shade) { quad(box, m_atlas.dot(), {1, 1, 3, 3}, shade); }

// Fills the box with nine patches: the corner picture in each corner, mirrored, and its inner edges stretched
// between them. Neighbouring patches share their corner points, so that no gaps show when the shape is
// rotated.
void Painter::patches(const Box& box, const Region& corner, float ratio, const Shade& shade, Corners corners,
                      bool is_hollow)
{
	// Seams lie on whole pixels of both the screen and the texture; anywhere else they show as hairlines.
	const float across = std::floor(std::min(corner.width * ratio, box.width() / 2));
	const float up = std::floor(std::min(corner.height * ratio, box.height() / (corners == ALL ? 2 : 1)));
	const float u = std::max(1.f, whole(across / ratio)), v = std::max(1.f, whole(up / ratio));
	const float to_x[] = {box.left, box.left + across, box.right - across, box.right};
	const float to_y[] = {box.top, corners == LOWER ? box.top : box.top + up,
	                      corners == UPPER ? box.bottom : box.bottom - up, box.bottom};
	// Between two corners, the innermost pixel of the corner's picture is stretched. Only its inner half is
	// used: filtering blends the outer half with the next pixel, which is transparent in a sharp corner.
	const Vec2 from_x[] = {{0, u}, {u - 0.5f, u}, {u, 0}}, from_y[] = {{0, v}, {v - 0.5f, v}, {v, 0}};
	for (int y = 0; y < 3; y++)
		for (int x = 0; x < 3 && to_y[y] < to_y[y + 1]; x++)
			if (to_x[x] < to_x[x + 1] && (!is_hollow || x != 1 || y != 1))
				quad({to_x[x], to_y[y], to_x[x + 1], to_y[y + 1]}, corner,
				     {from_x[x].x, from_y[y].x, from_x[x].y, from_y[y].y}, shade);
}

// Draws a box with rounded corners. One that is copied pixel for pixel needs only three plain boxes between
// its corners; a rotated or scaled one is made of patches with soft edges.
void Painter::rounded(const Box& box, Vec2 radius, const Shade& shade, Corners corners)
{
	radius = {std::min(radius.x, box.width() / 2),
	          std::min(radius.y, box.height() / (corners == ALL ? 2 : 1))};
	if (!m_is_straight)
		return patches(box.inset(-1), m_atlas.soft_corner(radius.x, radius.y), 1, shade, corners);
	if (radius.x < 0.5f || radius.y < 0.5f) return fill(box, shade);
	const Region& corner = m_atlas.corner(radius.x, radius.y);
	// Corners of whole pixels can together be larger than the box. The right and the lower ones are then cut.
	const float left = box.left + corner.width, right = std::max(left, box.right - corner.width);
	const float high = corners == LOWER ? box.top : box.top + corner.height;
	const float low = corners == UPPER ? box.bottom : std::max(high, box.bottom - corner.height);
	const float width = box.right - right, height = box.bottom - low;
	if (corners != LOWER) {
		quad({box.left, box.top, left, high}, corner, {0, 0, corner.width, corner.height}, shade);
		fill({left, box.top, right, high}, shade);
		quad({right, box.top, box.right, high}, corner, {width, 0, 0, corner.height}, shade);
	}
	fill({box.left, high, box.right, low}, shade);
	if (corners != UPPER) {
		quad({box.left, low, left, box.bottom}, corner, {0, height, corner.width, 0}, shade);
		fill({left, low, right, box.bottom}, shade);
		quad({right, low, box.right, box.bottom}, corner, {width, height, 0, 0}, shade);
	}
}

// Blurred edges are made with few pixels and stretched. The middle is left out under an opaque shape.
void Painter::shadow(const Shape& shape, float radius, const Color& color)
{
	const float blur = shape.shadow_blur * m_pixels, ratio = std::max(1.f, blur / 6);
	const Region& corner = m_atlas.shadow(radius / ratio, blur / ratio);
	if (corner.width <= 0) return;
	const float reach = whole(float(shadow_reach(blur / ratio)) * ratio);
	const float down = whole(shape.shadow.size * m_pixels);
	const bool is_covered = std::min(shape.fill.a, shape.fill_end.a) >= 1 && std::abs(down) <= reach;
	const uint32_t packed = pack(shape.shadow.color * color);
	patches(Box{0, down, m_box.right, m_box.bottom + down}.inset(-reach), corner, ratio, {packed, packed},
	        ALL, is_covered);
}

void Painter::shape(const Shape& shape, const Color& color)
{
	const auto pixels = [this](float units) { return whole(units * m_pixels); };
	const auto solid = [&](const Color& c) { return Shade{pack(c * color), pack(c * color)}; };
	if (shape.is_glow) return quad(m_box, m_atlas.glow(), pack(shape.fill * color));
	const float half = std::min(m_box.width(), m_box.height()) / 2;
	const float fixed = shape.corner == Shape::Corner::Fixed ? std::min(pixels(shape.radius), half) : half;
	const Vec2 radius = shape.corner == Shape::Corner::Oval ? m_box.size() / 2 : Vec2{fixed, fixed};
	const Box& b = m_box;

	if (shape.shadow.color.a > 0) shadow(shape, fixed, color);
	if (const float lip = pixels(shape.lip.size); lip > 0)
		rounded({b.left, b.bottom - radius.y, b.right, b.bottom + lip}, radius, solid(shape.lip.color),
		        LOWER);
	else if (lip < 0)
		rounded({b.left, b.top + lip, b.right, b.top + radius.y}, radius, solid(shape.lip.color), UPPER);

	Box face = b;
	Vec2 face_radius = radius;
	if (const float rim = pixels(shape.border.size); rim > 0) {
		rounded(b, radius, solid(shape.border.color));
		face = b.inset(rim);
		face_radius = {std::max(0.f, radius.x - rim), std::max(0.f, radius.y - rim)};
	}
	if (const float inner = pixels(shape.inner.size); inner > 0) {
		rounded({face.left, face.top, face.right, face.top + inner + face_radius.y}, face_radius,
		        solid(shape.inner.color), UPPER);
		face.top += inner;
	}
	rounded(face, face_radius,
	        {pack(shape.fill * color), pack(shape.fill_end * color), shape.is_across, face});
	if (const float tail = pixels(shape.tail); tail > 0) {
		const float middle = whole(b.width() / 2);
		quad({middle - tail, b.bottom, middle + tail, b.bottom + tail}, m_atlas.tip(int(tail)),
		     pack(shape.fill_end * color));
	}
}

const Atlas::Region& Painter::sprite_region(const Image& image, int size, Coloring coloring)
{
	const int stand_ins = m_atlas.num_stand_ins();
	const Region& region = m_atlas.sprite(image, size, coloring);
	m_list.m_has_stand_ins |= m_atlas.num_stand_ins() != stand_ins;
	return region;
}

void Painter::sprite(const Image& image, uint32_t color, Coloring coloring)
{
	const int size = int(std::max(m_box.width(), m_box.height()));
	const Region& region = sprite_region(image, size, coloring);
	const float cell = region.width + 2 * region.left; // the sprite's size without the picture's margin
	if (cell <= 0) return;
	const float across = m_box.width() / cell, down = m_box.height() / cell;
	const float left = region.left * across, top = region.top * down;
	const Box box{left, top, left + region.width * across, top + region.height * down};
	if (m_place.bend == Bend{}) return quad(box, region, color);
	bent(box, region, color);
}

// Draws the region as a grid of cells whose corners are moved.
void Painter::bent(const Box& box, const Region& region, uint32_t color)
{
	constexpr int CELLS = 6, CORNERS = CELLS + 1; // in each row and column
	// Rises smoothly from 0 to 1.
	const auto rise = [](float from, float to, float at) {
		const float part = std::clamp((at - from) / (to - from), 0.f, 1.f);
		return part * part * (3 - 2 * part);
	};
	const Bend& bend = m_place.bend;
	std::array<Vertex, size_t(CORNERS * CORNERS)> corners;
	for (int i = 0; i < int(corners.size()); ++i) {
		const float x = float(i % CORNERS) / CELLS, y = float(i / CORNERS) / CELLS;
		// 1 at the lower left, where the front feet are, and -1 at the lower right
		const float foot = rise(0.55f, 1, y) * (1 - 2 * rise(0, 1, x));
		// 1 at the upper left
		const float head = (1 - rise(0, 0.6f, x)) * (1 - rise(0.5f, 0.95f, y));
		const float to_x = x - bend.stride * foot;
		const float to_y = y - std::max(0.f, bend.step * foot) + bend.nod * head;
		corners[size_t(i)] = {box.left + box.width() * to_x, box.top + box.height() * to_y, color,
		                      region.x + region.width * x, region.y + region.height * y};
	}
	for (int y = 0; y < CELLS; ++y)
		for (int x = 0; x < CELLS; ++x) {
			const Vertex* const corner = &corners[size_t(y * CORNERS + x)];
			m_list.m_vertices.insert(m_list.m_vertices.end(),
			                         {corner[0], corner[1], corner[CORNERS], corner[CORNERS + 1]});
		}
}

void Painter::sliced(const Image& image, uint32_t color)
{
	const float size = std::min(m_box.width(), m_box.height());
	const Region& region = sprite_region(image, int(size), Coloring::Original);
	const float cell = region.width + 2 * region.left, edge = whole(cell * image.sprite.slice);
	if (cell <= 0) return;
	const float rim = whole(std::floor(size) * image.sprite.slice); // differs from edge for a stand-in
	const float to_x[] = {0, rim, m_box.right - rim, m_box.right},
	            to_y[] = {0, rim, m_box.bottom - rim, m_box.bottom};
	const float from[] = {-region.left, edge - region.left, cell - edge - region.left, cell - region.left};
	for (int y = 0; y < 3; y++)
		for (int x = 0; x < 3; x++)
			quad({to_x[x], to_y[y], to_x[x + 1], to_y[y + 1]}, region,
			     {from[x], from[y], from[x + 1], from[y + 1]}, {color, color});
}

void Painter::image(const Image& image, const Color& color)
{
	if (image.is_shape) return shape(image.shape, color);
	if (image.sprite.slice > 0) return sliced(image, pack(color));
	sprite(image, pack(color));
}

void Painter::letters(const TextLayout& text, Vec2 offset, float outline, uint32_t color, bool has_codes)
{
	const float size = text.letter_size() * m_pixels;
	const Vec2 middle{m_box.width() / 2, m_box.height() / 2};
	const uint32_t alpha = color & 0xFF000000;
	const int stand_ins = m_atlas.num_stand_ins();
	for (const TextLayout::Letter& letter : text.letters()) {
		const bool is_emoji = Fonts::is_emoji(letter.glyph);
		if (is_emoji && !has_codes) continue; // no effects
		const Region& region = m_atlas.letter(letter.glyph, size, outline);
		if (region.width <= 0) continue;
		uint32_t shade = color;
		if (is_emoji)
			shade = alpha | 0xFFFFFF;
		else if (has_codes && letter.color != TextLayout::NO_COLOR)
			shade = alpha | __builtin_bswap32(letter.color << 8);
		const Vec2 pen = Vec2{letter.x, letter.y} + Fonts::main().shift(letter.glyph) * text.letter_size();
		const float x = whole(middle.x + pen.x * m_pixels) + region.left + offset.x;
		const float y = whole(middle.y - pen.y * m_pixels) + region.top + offset.y;
		quad({x, y, x + region.width, y + region.height}, region, shade);
	}
	m_list.m_has_stand_ins |= m_atlas.num_stand_ins() != stand_ins;
}

void Painter::text(const TextLayout& text, const Color& color, const Color& effect)
{
	const TextStyle& style = *text.style();
	const float pixels = m_pixels * text.letter_size() / style.size; // effects grow and shrink with the font
	const float outline = text.outline() * m_pixels;
	const Color faded = effect.with_alpha(effect.a * color.a);
	if (style.shadow_distance > 0) {
		const Color shadow = outline > 0 ? style.shadow.with_alpha(style.shadow.a * color.a) : faded;
		letters(text, {0, std::max(1.f, whole(style.shadow_distance * pixels))}, outline, pack(shadow),
		        false);
	}
	if (outline > 0) letters(text, {}, outline, pack(faded), false);
	letters(text, {}, 0, pack(color), true);
}

// Returns the vertex at the fraction t of the edge from a to b. On a level or upright edge it is moved to a
// whole pixel, or the software renderer would leave gaps.
static Vertex cross(const Vertex& a, const Vertex& b, float t)
{
	const float x = lerp(a.x, b.x, t), y = lerp(a.y, b.y, t);
	if (a.y == b.y)
		t = (whole(x) - a.x) / (b.x - a.x);
	else if (a.x == b.x)
		t = (whole(y) - a.y) / (b.y - a.y);
	return {lerp(a.x, b.x, t), lerp(a.y, b.y, t), mix(a.color, b.color, t), lerp(a.u, b.u, t),
	        lerp(a.v, b.v, t)};
}

// Keeps what lies on the inner side of all lines, each given as x * a + y * b + c >= 0.
void Painter::cut(const std::vector<Vertex>& whole, std::initializer_list<Vec3> sides)
{
	std::vector<Vertex> shape, before;
	for (size_t i = 0; i < whole.size(); i += 4) {
		shape = {whole[i], whole[i + 1], whole[i + 3], whole[i + 2]}; // round its edge
		bool is_cut = false;
		for (const Vec3& side : sides) {
			before.swap(shape);
			shape.clear();
			for (size_t k = 0; k < before.size(); k++) {
				const Vertex &a = before[k], &b = before[(k + 1) % before.size()];
				const float in_a = a.x * side.x + a.y * side.y + side.z,
				            in_b = b.x * side.x + b.y * side.y + side.z;
				if (in_a >= 0) shape.push_back(a);
				if ((in_a >= 0) == (in_b >= 0)) continue;
				shape.push_back(cross(a, b, in_a / (in_a - in_b)));
				is_cut = true;
			}
		}
		if (!is_cut && !shape.empty())
			m_list.m_vertices.insert(m_list.m_vertices.end(), &whole[i], &whole[i] + 4);
		for (size_t k = 1; is_cut && k + 1 < shape.size(); k += 2) {
			const Vertex& last = shape[std::min(k + 2, shape.size() - 1)];
			m_list.m_vertices.insert(m_list.m_vertices.end(), {shape[0], shape[k], last, shape[k + 1]});
		}
	}
}

void Painter::cut(const Part& part)
{
	const float amount = std::clamp(part.amount, 0.f, 1.f);
	if (amount == 1) return;
	const auto first = m_list.m_vertices.begin() + long(m_first);
	const std::vector<Vertex> whole(first, m_list.m_vertices.end());
	m_list.m_vertices.erase(first, m_list.m_vertices.end());
	if (amount == 0) return;
	const float width = m_box.width(), height = m_box.height();
	switch (part.from) {
	case Part::Left: return cut(whole, {{-1, 0, width * amount}});
	case Part::Right: return cut(whole, {{1, 0, -width * (1 - amount)}});
	case Part::Top: return cut(whole, {{0, -1, height * amount}});
	case Part::Bottom: return cut(whole, {{0, 1, -height * (1 - amount)}});
	case Part::Pie: break;
	}
	// A pie fills from the top and is cut along lines through the centre. Up to one half, it is the part of
	// the first half that lies before the end line. A larger one is the whole first half, and the part of the
	// second half that lies before the end line.
	const float way = part.is_inverted ? -1 : 1, angle = amount * 2 * std::numbers::pi_v<float>;
	const auto line = [&](float x, float y) {
		return Vec3{x, y, -x * engine::whole(width / 2) - y * engine::whole(height / 2)};
	};
	const Vec3 first_half = line(way, 0), second_half = line(-way, 0);
	const Vec3 end = line(-std::cos(angle) * way, -std::sin(angle));
	if (amount <= 0.5f) return cut(whole, {first_half, end});
	cut(whole, {first_half});
	cut(whole, {second_half, end});
}

void Painter::center()
{
	const Vec2 middle{m_box.width() / 2, m_box.height() / 2};
	for (auto v = m_list.m_vertices.begin() + long(m_first); v != m_list.m_vertices.end(); ++v)
		v->x -= middle.x, v->y -= middle.y;
}

void Painter::finish()
{
	m_list.m_count++;
	const auto first = m_list.m_vertices.begin() + long(m_first), last = m_list.m_vertices.end();
	if (m_is_straight) {
		for (auto v = first; v != last; ++v) v->x += m_corner.x, v->y += m_corner.y;
		return;
	}
	center();
	const Placing placing(m_place, m_atlas);
	for (auto v = first; v != last; ++v) placing.apply(*v);
}

void DrawList::begin(Screen& screen)
{
	m_atlas = &screen.atlas();
	m_generation = m_atlas->generation();
	m_deliveries = m_atlas->num_deliveries();
	m_has_stand_ins = false;
	m_vertices.clear();
	m_count = 0;
}

bool DrawList::is_stale(const Screen& screen) const
{
	const Atlas& atlas = screen.atlas();
	return m_generation != atlas.generation() || (m_has_stand_ins && m_deliveries != atlas.num_deliveries());
}

void DrawList::append(const DrawList& other, float scale)
{
	if (!m_atlas || other.m_generation != m_generation) return;
	for (Vertex v : other.m_vertices) {
		v.x *= scale, v.y *= scale;
		if (m_atlas->takes_whole_pixels()) v.x = whole(v.x), v.y = whole(v.y);
		m_vertices.push_back(v);
	}
	m_count += other.m_count;
}

void DrawList::append(const DrawList& other)
{
	if (other.m_generation != m_generation) return;
	m_vertices.insert(m_vertices.end(), other.m_vertices.begin(), other.m_vertices.end());
	m_has_stand_ins |= other.m_has_stand_ins;
	m_count += other.m_count;
}

void DrawList::image(const Image* image, const Place& place, Vec2 size, Color color, Part part)
{
	if (!image || !m_atlas || size.x <= 0 || size.y <= 0) return;
	Painter painter(*this, place, size);
	painter.image(*image, color);
	painter.cut(part);
	painter.finish();
}

void DrawList::image(const Image* image, const Place& place, Vec2 size, Color color, Coloring coloring)
{
	if (!image || image->is_shape || !m_atlas || size.x <= 0 || size.y <= 0) return;
	Painter painter(*this, place, size);
	painter.sprite(*image, pack(color), coloring);
	painter.finish();
}

Stamp DrawList::make_stamp(const Image* image, Vec2 size, float detail)
{
	Stamp stamp;
	if (!image || !m_atlas || size.x <= 0 || size.y <= 0) return stamp;
	const size_t first = m_vertices.size();
	Place place;
	place.detail = detail;
	Painter painter(*this, place, size, Painter::Use::Stamp);
	painter.image(*image, {});
	painter.center();
	stamp.m_vertices.assign(m_vertices.begin() + long(first), m_vertices.end());
	m_vertices.resize(first);
	return stamp;
}

void DrawList::image(const Stamp& stamp, const Place& place, Color color)
{
	if (stamp.m_vertices.empty()) return;
	const Placing placing(place, *m_atlas);
	const uint32_t packed = pack(color);
	for (Vertex vertex : stamp.m_vertices) {
		placing.apply(vertex);
		vertex.color = multiply(vertex.color, packed);
		m_vertices.push_back(vertex);
	}
	m_count++;
}

void DrawList::text(const TextLayout& text, const Place& place, Color color, Color effect)
{
	if (!text.style() || !m_atlas) return;
	Painter painter(*this, place, text.box());
	painter.text(text, color, effect);
	painter.finish();
}

void DrawList::text(const TextLayout& text, const Place& place)
{
	if (text.style()) this->text(text, place, text.style()->color, text.style()->effect());
}

} // namespace engine
