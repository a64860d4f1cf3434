#include "engine/render/pictures.h"

#include "engine/render/fonts.h"
#include "engine/render/look.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <optional>

namespace engine {

namespace {

// Red, green, blue and alpha from 0 to 255, multiplied by alpha.
struct Tone {
	float r = 0, g = 0, b = 0, a = 0;

	Tone operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
	Tone& operator+=(const Tone& o) { return *this = {r + o.r, g + o.g, b + o.b, a + o.a}; }
};

struct Canvas {
	int size;
	std::vector<Tone> tones;

	explicit Canvas(int s) : size(s), tones(size_t(s) * s) {}
	void clear() { std::ranges::fill(tones, Tone()); }
	Tone& at(int x, int y) { return tones[size_t(y) * size + x]; }
	const Tone& at(int x, int y) const { return tones[size_t(y) * size + x]; }
};

} // namespace

static uint32_t white(float coverage)
{
	return uint32_t(std::lround(std::clamp(coverage, 0.f, 1.f) * 255)) << 24 | 0xFFFFFF;
}

static Tone to_tone(uint32_t color)
{
	return {float(color >> 16 & 255), float(color >> 8 & 255), float(color & 255), float(color >> 24)};
}

static uint32_t from_tone(const Tone& tone)
{
	if (tone.a < 0.5f) return 0;
	const auto part = [&](float value) {
		return uint32_t(std::clamp(value * 255 / tone.a + 0.5f, 0.f, 255.f));
	};
	return uint32_t(std::min(tone.a + 0.5f, 255.f)) << 24 | part(tone.r) << 16 | part(tone.g) << 8 |
	       part(tone.b);
}

static void cover(Tone& below, const Tone& above)
{
	below = below * (1 - above.a / 255);
	below += above;
}

static Tone sample(const Pixels& picture, float x, float y)
{
	const float left = std::floor(x), top = std::floor(y);
	Tone result;
	for (int i = 0; i < 4; i++) {
		const int px = int(left) + i % 2, py = int(top) + i / 2;
		if (px < 0 || py < 0 || px >= picture.width || py >= picture.height) continue;
		const float share = (i % 2 ? x - left : 1 - x + left) * (i / 2 ? y - top : 1 - y + top);
		if (share > 0) result += to_tone(picture.at(px, py)) * share;
	}
	return result;
}

// Middle grey becomes the dye, while black and white stay, so eyes and shading survive. The dye's alpha is
// its strength.
static Tone dye(const Tone& tone, const Color& color)
{
	const float light = (0.3f * tone.r + 0.59f * tone.g + 0.11f * tone.b) / tone.a;
	const auto channel = [&](float own, float dyed) {
		const float shaded = light < 0.5f ? dyed * 2 * light : lerp(dyed, 1.f, 2 * light - 1);
		return lerp(own, shaded * tone.a, color.a);
	};
	return {channel(tone.r, color.r), channel(tone.g, color.g), channel(tone.b, color.b), tone.a};
}

static Tone tint(Tone tone, const Sprite::Layer& layer)
{
	if (layer.dye.a > 0) tone = dye(tone, layer.dye);
	const Color& c = layer.tint;
	const float a = tone.a * c.a;
	if (layer.is_silhouette) return {c.r * a, c.g * a, c.b * a, a};
	return {tone.r * c.r * c.a, tone.g * c.g * c.a, tone.b * c.b * c.a, a};
}

namespace {

// Samples a glyph that is drawn larger than the font has it. A cubic curve through 4 by 4 pixels is made
// steeper between the darkest and the lightest of them, so that the edges of flat colours stay edges.
class SharpSampler {
public:
	SharpSampler(const Pixels& glyph, float magnification)
	    : m_tones(glyph.width + 2 * MARGIN), m_steepness(std::min(MAX_STEEPNESS, (1 + magnification) / 2))
	{
		for (int y = 0; y < glyph.height; y++)
			for (int x = 0; x < glyph.width; x++)
				m_tones.at(x + MARGIN, y + MARGIN) = to_tone(glyph.at(x, y));
	}

	Tone operator()(float x, float y)
	{
		const int left = int(std::floor(x)) - 1 + MARGIN;
		const int top = int(std::floor(y)) - 1 + MARGIN;
		if (left < 0 || top < 0 || left + 4 > m_tones.size || top + 4 > m_tones.size) return {};
		find_range(left, top);
		if (m_high.a == 0) return {};

		const std::array<float, 4> across = weights(x - std::floor(x));
		const std::array<float, 4> down = weights(y - std::floor(y));
		Tone sum;
		for (int i = 0; i < 16; i++)
			sum += m_tones.at(left + i % 4, top + i / 4) * (across[i % 4] * down[i / 4]);
		for (float Tone::* channel : CHANNELS) {
			const float middle = (m_low.*channel + m_high.*channel) / 2;
			sum.*channel =
			    std::clamp(middle + (sum.*channel - middle) * m_steepness, m_low.*channel, m_high.*channel);
		}
		return sum;
	}

private:
	static constexpr int MARGIN = 3;             // clear pixels around the glyph
	static constexpr float MAX_STEEPNESS = 1.8f; // more would show the font's pixels as steps
	static constexpr float Tone::* CHANNELS[] = {&Tone::r, &Tone::g, &Tone::b, &Tone::a};

	static std::array<float, 4> weights(float t) // Catmull-Rom
	{
		return {((-0.5f * t + 1) * t - 0.5f) * t, (1.5f * t - 2.5f) * t * t + 1,
		        ((-1.5f * t + 2) * t + 0.5f) * t, (0.5f * t - 0.5f) * t * t};
	}

	// Neighbouring samples mostly share their 16 pixels, so the last range is kept.
	void find_range(int left, int top)
	{
		if (left == m_left && top == m_top) return;
		m_left = left, m_top = top;
		m_low = m_high = m_tones.at(left, top);
		for (int i = 1; i < 16; i++)
			for (float Tone::* channel : CHANNELS) {
				const float value = m_tones.at(left + i % 4, top + i / 4).*channel;
				m_low.*channel = std::min(m_low.*channel, value);
				m_high.*channel = std::max(m_high.*channel, value);
			}
	}

	Canvas m_tones;
	float m_steepness;
	int m_left = -1;
	int m_top = -1;
	Tone m_low;
	Tone m_high;
};

} // namespace

// Draws a layer's glyph onto the canvas with its turn, flip, size and offset. The scale shrinks the whole
// sprite about the middle of the canvas.
static void add_layer(Canvas& canvas, const Pixels& glyph, const Sprite::Layer& layer, float scale)
{
	const float size = std::max(0.01f, layer.size * scale * float(canvas.size) / float(glyph.width));
	const bool is_copy = canvas.size == glyph.width && size == 1 && layer.turn == 0 && layer.move == Vec2() &&
	                     !layer.is_flipped;
	if (is_copy) {
		for (size_t i = 0; i < glyph.colors.size(); i++)
			if (glyph.colors[i] >> 24) cover(canvas.tones[i], tint(to_tone(glyph.colors[i]), layer));
		return;
	}

	const float angle = layer.turn * std::numbers::pi_v<float> / 180;
	const float sine = std::sin(angle) / size;
	const float cosine = std::cos(angle) / size;
	const Vec2 middle = Vec2{0.5f + layer.move.x * scale, 0.5f - layer.move.y * scale} * float(canvas.size);
	const float glyph_middle = float(glyph.width - 1) / 2;
	const int steps = std::max(1, int(std::ceil(1 / size))); // samples along a pixel's side, where it shrinks
	std::optional<SharpSampler> sharp;
	if (size > 1) sharp.emplace(glyph, size);

	// A small glyph takes hundreds of samples for each pixel, so only the pixels that it reaches are sampled.
	constexpr float BLUR = 2; // pixels of the glyph by which sampling spreads it
	const float reach =
	    (float(glyph.width) / 2 + BLUR) * size * (std::abs(std::sin(angle)) + std::abs(std::cos(angle)));
	const auto first = [&](float center) { return std::max(0, int(std::floor(center - reach))); };
	const auto end = [&](float center) { return std::min(canvas.size, int(std::ceil(center + reach))); };

	for (int y = first(middle.y); y < end(middle.y); y++) {
		for (int x = first(middle.x); x < end(middle.x); x++) {
			Tone sum;
			for (int step = 0; step < steps * steps; step++) {
				const float dx = x + (step % steps + 0.5f) / steps - middle.x;
				const float dy = y + (step / steps + 0.5f) / steps - middle.y;
				const float across = cosine * dx - sine * dy;
				const float from_x = glyph_middle + (layer.is_flipped ? -across : across);
				const float from_y = glyph_middle + sine * dx + cosine * dy;
				sum += sharp ? (*sharp)(from_x, from_y) : sample(glyph, from_x, from_y);
			}
			if (sum.a > 0) cover(canvas.at(x, y), tint(sum * (1.f / (steps * steps)), layer));
		}
	}
}

// Clears one side of a zigzag across the middle. It has six teeth with right angles, one tip pointing up in
// the centre.
static void keep_half(Canvas& canvas, Sprite::Half half)
{
	const float middle = canvas.size / 2.f, tooth = canvas.size / 6.f;
	for (int x = 0; x < canvas.size; x++) {
		const float line = middle - tooth / 4 + std::abs(std::remainder(x + 0.5f - middle, tooth));
		for (int y = 0; y < canvas.size; y++) {
			const float below = std::clamp((y + 0.5f - line) * 0.7f + 0.5f, 0.f, 1.f);
			canvas.at(x, y) = canvas.at(x, y) * (half == Sprite::Half::Bottom ? below : 1 - below);
		}
	}
}

// Returns, for each pixel of a line of `to` pixels, the weights of the `from` pixels that it is resampled
// from.
static std::vector<float> shares(int from, int to)
{
	std::vector<float> result(size_t(from) * to);
	const float ratio = float(from) / to;
	for (int i = 0; i < to; i++) {
		float sum = 0;
		for (int k = 0; k < from; k++) {
			float share;
			if (ratio >= 1) // an average of all that it covers
				share = std::min(k + 1.f, (i + 1) * ratio) - std::max(float(k), i * ratio);
			else
				share = 1 - std::abs(k + 0.5f - (i + 0.5f) * ratio);
			sum += result[size_t(i) * from + k] = std::max(0.f, share);
		}
		for (int k = 0; k < from; k++) result[size_t(i) * from + k] /= sum;
	}
	return result;
}

static Canvas resize(const Canvas& canvas, int size)
{
	const std::vector<float> parts = shares(canvas.size, size);
	thread_local std::vector<Tone> s_lines; // as wide as the result, as high as the canvas
	s_lines.assign(size_t(size) * canvas.size, {});
	Canvas result(size);
	for (int x = 0; x < size; x++)
		for (int k = 0; k < canvas.size; k++)
			if (const float share = parts[size_t(x) * canvas.size + k]; share > 0)
				for (int y = 0; y < canvas.size; y++)
					s_lines[size_t(y) * size + x] += canvas.at(k, y) * share;
	for (int y = 0; y < size; y++)
		for (int k = 0; k < canvas.size; k++)
			if (const float share = parts[size_t(y) * canvas.size + k]; share > 0)
				for (int x = 0; x < size; x++) result.at(x, y) += s_lines[size_t(k) * size + x] * share;
	return result;
}

// Gives transparent pixels their neighbours' colour, so that filtering leaves no dark fringe.
static void bleed(Pixels& picture)
{
	const Pixels before = picture;
	for (int y = 0; y < picture.height; y++)
		for (int x = 0; x < picture.width; x++) {
			if (before.at(x, y) >> 24) continue;
			for (int i = 0; i < 9; i++) {
				const int px = x + i % 3 - 1, py = y + i / 3 - 1;
				if (px < 0 || py < 0 || px >= picture.width || py >= picture.height) continue;
				if (before.at(px, py) >> 24) picture.at(x, y) = before.at(px, py) & 0xFFFFFF;
			}
		}
}

// Widens a coverage mask (0 to 255) by a distance in pixels. The result is larger by the margin on each side.
template<class Alpha>
static Pixels grow(int width, int height, float distance, int margin, const Alpha& alpha)
{
	const int reach = int(std::ceil(distance)), across = 2 * reach + 1;
	std::vector<float> shares; // the part of a pixel's coverage that each pixel around it receives
	for (int i = 0; i < across * across; i++) {
		const float away = std::hypot(float(i % across - reach), float(i / across - reach));
		shares.push_back(std::clamp(distance + 1 - away, 0.f, 1.f));
	}
	const auto is_solid = [&](int x, int y) {
		return x >= 0 && y >= 0 && x < width && y < height && alpha(x, y) >= 254.5f;
	};
	const auto is_inside = [&](int x, int y) {
		return is_solid(x, y) && is_solid(x - 1, y) && is_solid(x + 1, y) && is_solid(x, y - 1) &&
		       is_solid(x, y + 1);
	};

	// The widened mask, with room for the whole reach, so that the innermost loop needs no checks.
	const int line = width + 2 * reach;
	std::vector<float> grown(size_t(line) * (height + 2 * reach));
	for (int y = 0; y < height; y++)
		for (int x = 0; x < width; x++) {
			const float here = alpha(x, y);
			if (here <= 0) continue;
			if (is_inside(x, y)) { // The pixels along the edge reach everything that this one would.
				grown[size_t(y + reach) * line + x + reach] = 255;
				continue;
			}
			for (int row = 0; row < across; row++) {
				const float* const from = &shares[size_t(row) * across];
				float* const to = &grown[size_t(y + row) * line + x];
				for (int i = 0; i < across; i++) to[i] = std::max(to[i], here * from[i]);
			}
		}

	Pixels result(width + 2 * margin, height + 2 * margin);
	const int offset = reach - margin, edge = std::max(0, -offset);
	for (int y = edge; y < result.height - edge; y++)
		for (int x = edge; x < result.width - edge; x++)
			result.at(x, y) = uint32_t(grown[size_t(y + offset) * line + x + offset] + 0.5f);
	return result;
}

// Returns whether a pixel belongs to steam or the glow of a candle. The soft edge of something solid is just
// as translucent, but has an opaque pixel nearby.
static bool is_haze(const Canvas& canvas, int x, int y)
{
	constexpr float MAX_ALPHA = 178; // of the steam in the emoji font
	constexpr int EDGE = 2;          // width of a soft edge, in pixels
	const float alpha = canvas.at(x, y).a;
	if (alpha == 0 || alpha > MAX_ALPHA) return false;
	for (int py = std::max(0, y - EDGE); py <= std::min(canvas.size - 1, y + EDGE); py++)
		for (int px = std::max(0, x - EDGE); px <= std::min(canvas.size - 1, x + EDGE); px++)
			if (canvas.at(px, py).a >= 254.5f) return false;
	return true;
}

// Draws a line around the picture, but not around haze, which would look solid with one.
static void add_outline(Canvas& canvas, const Color& color, float distance)
{
	const auto alpha = [&](int x, int y) { return is_haze(canvas, x, y) ? 0 : canvas.at(x, y).a; };
	const Pixels grown = grow(canvas.size, canvas.size, distance, 0, alpha);
	for (int y = 0; y < canvas.size; y++)
		for (int x = 0; x < canvas.size; x++) {
			const float a = float(grown.at(x, y)) * color.a;
			Tone below{color.r * a, color.g * a, color.b * a, a};
			cover(below, canvas.at(x, y));
			canvas.at(x, y) = below;
		}
}

// Converts the canvas to a picture with a margin of one clear pixel, which keeps its edges smooth when it is
// rotated.
static Pixels with_margin(const Canvas& canvas)
{
	Pixels result(canvas.size + 2, canvas.size + 2);
	result.left = result.top = -1;
	for (int y = 0; y < canvas.size; y++)
		for (int x = 0; x < canvas.size; x++) result.at(x + 1, y + 1) = from_tone(canvas.at(x, y));
	bleed(result);
	return result;
}

// Returns a cleared canvas of the emoji font's size. It is reused: allocating one takes longer than a small
// picture.
static Canvas& clear_canvas()
{
	thread_local Canvas s_canvas(Fonts::EMOJI_PIXELS);
	s_canvas.clear();
	return s_canvas;
}

Pixels make_sprite(const Sprite& sprite, int size) { return make_sprite(sprite, size, Fonts::main()); }

// A small sprite is composed at the font's size and then shrunk; a large one is composed at its own size.
Pixels make_sprite(const Sprite& sprite, int size, Fonts& fonts)
{
	Canvas large(size > Fonts::EMOJI_PIXELS ? size : 0);
	Canvas& canvas = large.size > 0 ? large : clear_canvas();
	const float scale = 1 - 2 * sprite.outline_size; // leaves room for the outline
	for (const Sprite::Layer& layer : sprite.layers)
		add_layer(canvas, fonts.picture(layer.glyph), layer, scale);
	if (sprite.half != Sprite::Half::Both) keep_half(canvas, sprite.half);
	if (sprite.outline_size > 0) add_outline(canvas, sprite.outline, sprite.outline_size * canvas.size);
	return size == canvas.size ? with_margin(canvas) : with_margin(resize(canvas, size));
}

static Pixels make_emoji(uint32_t glyph, float size)
{
	Canvas& canvas = clear_canvas();
	add_layer(canvas, Fonts::main().picture(std::string(Fonts::main().text_of(glyph))), Sprite::Layer(), 1);
	const int cell = std::max(1, int(std::lround(size * Fonts::EMOJI_SIZE)));
	Pixels result = with_margin(resize(canvas, cell));
	result.top -= int(std::lround(size * 0.95f)); // hangs a little below the base line
	return result;
}

Pixels make_letter(uint32_t glyph, float size, float outline)
{
	if (Fonts::is_emoji(glyph)) return outline > 0 ? Pixels() : make_emoji(glyph, size);
	const Pixels& letter = Fonts::main().letter(glyph, size);
	if (letter.width == 0) return letter;
	const int margin = 1 + int(std::ceil(outline));
	const auto alpha = [&](int x, int y) { return float(letter.at(x, y) >> 24); };
	Pixels result = grow(letter.width, letter.height, outline, margin, alpha);
	for (uint32_t& color : result.colors) color = color << 24 | 0xFFFFFF;
	result.left = letter.left - margin;
	result.top = letter.top - margin;
	return result;
}

Pixels make_corner(float radius_x, float radius_y, int margin)
{
	Pixels result(margin + std::max(1, int(std::ceil(radius_x))),
	              margin + std::max(1, int(std::ceil(radius_y))));
	const auto color_at = [&](int x, int y) {
		const float dx = std::max(0.f, radius_x - x - 0.5f), dy = std::max(0.f, radius_y - y - 0.5f);
		const float part = std::hypot(dx / radius_x, dy / radius_y);
		const float slope = std::hypot(dx / (radius_x * radius_x), dy / (radius_y * radius_y));
		const float distance = slope > 0 ? (part - 1) * part / slope : -1; // from the edge, outwards
		return white(0.5f - distance);
	};
	const uint32_t clear = white(0), solid = white(1);
	std::ranges::fill(result.colors, clear);
	// Only the pixels along the edge are computed: what is solid in one row is solid in all rows below it.
	const int width = result.width - margin;
	int first_solid = width;
	for (int y = 0; y < result.height - margin; y++) {
		uint32_t* const row = &result.at(margin, y + margin);
		std::fill(row + first_solid, row + width, solid);
		for (int x = first_solid - 1; x >= 0; x--) {
			row[x] = color_at(x, y);
			if (row[x] == clear) break;
			if (row[x] == solid && x == first_solid - 1) first_solid = x;
		}
	}
	return result;
}

int shadow_reach(float blur) { return int(std::ceil(blur * 1.25f)); }

// Blurs a round corner horizontally and then vertically, with weights from a bell curve.
Pixels make_shadow(float radius, float blur)
{
	const int reach = shadow_reach(blur), size = int(std::ceil(radius)) + 2 * reach + 2;
	const float width = std::max(0.1f, blur / 2);
	const Pixels corner = make_corner(std::max(radius, 0.5f), std::max(radius, 0.5f));
	const auto sharp = [&](int x, int y) {
		if (x < reach || y < reach) return 0.f;
		if (x - reach >= corner.width || y - reach >= corner.height) return 1.f;
		return float(corner.at(x - reach, y - reach) >> 24) / 255;
	};
	std::vector<float> bell(2 * reach + 1), lines(size_t(size) * (size + 2 * reach));
	float sum = 0;
	for (int i = 0; i <= 2 * reach; i++) {
		const float distance = (i - reach) / width;
		sum += bell[i] = std::exp(-distance * distance / 2);
	}
	Pixels result(size, size);
	for (int y = 0; y < size + 2 * reach; y++)
		for (int x = 0; x < size; x++)
			for (int i = 0; i <= 2 * reach; i++)
				lines[size_t(y) * size + x] += sharp(x + i - reach, y - reach) * bell[i] / sum;
	for (int y = 0; y < size; y++)
		for (int x = 0; x < size; x++) {
			float coverage = 0;
			for (int i = 0; i <= 2 * reach; i++) coverage += lines[size_t(y + i) * size + x] * bell[i] / sum;
			result.at(x, y) = white(coverage);
		}
	return result;
}

Pixels make_glow(int size)
{
	Pixels result(size, size);
	const float radius = float(size) / 2;
	for (int y = 0; y < size; y++)
		for (int x = 0; x < size; x++) {
			const float inside = std::max(0.f, 1 - std::hypot(x + 0.5f - radius, y + 0.5f - radius) / radius);
			result.at(x, y) = white(inside * inside * (3 - 2 * inside));
		}
	return result;
}

Pixels make_tip(int size)
{
	Pixels result(2 * size, size);
	for (int y = 0; y < size; y++)
		for (int x = 0; x < 2 * size; x++) {
			const float inside = size - y - 0.5f - std::abs(x + 0.5f - size);
			result.at(x, y) = white(inside / std::numbers::sqrt2_v<float> + 0.5f);
		}
	return result;
}

} // namespace engine
