#include "engine/render/atlas.h"

#include "engine/core/log.h"
#include "engine/render/fonts.h"
#include "engine/render/look.h"
#include "engine/render/pictures.h"
#include "engine/render/sprite_cache.h"
#include "engine/render/text_layout.h"

#include <SDL.h>
#include <algorithm>
#include <climits>
#include <cmath>
#include <system_error>
#include <utility>

namespace engine {

static constexpr int FIRST_SIZE = 2048;
static constexpr int LARGEST_SPRITE = 720; // pixels; larger ones are stretched
static constexpr int EDGE = 1; // around each picture its edge is repeated, for when it is stretched

enum Kind : uint64_t { LETTER, SPRITE, CORNER, SHADOW, GLOW, TIP };

static Atlas* s_background_atlas = nullptr; // the one that takes prefetch requests
static constexpr Atlas::Region NOTHING{};

size_t Atlas::Hash::operator()(const Key& key) const
{
	const uint64_t mixed = (key.what * 0x9E3779B97F4A7C15 ^ key.size) * 0xD1B54A32D192ED03 ^ key.more;
	return mixed * 0x9E3779B97F4A7C15 >> 20;
}

Atlas::Atlas(SDL_Renderer* renderer, float scale, int size) : m_renderer(renderer), m_largest(LARGEST)
{
	SDL_RendererInfo info{};
	SDL_GetRendererInfo(renderer, &info);
	m_takes_whole_pixels = info.flags & SDL_RENDERER_SOFTWARE;
	if (info.max_texture_width > 0) m_largest = std::min(m_largest, info.max_texture_width);
	create(std::min(size > 0 ? size : FIRST_SIZE, m_largest));
	empty(scale);
}

Atlas::~Atlas()
{
	if (s_background_atlas == this) s_background_atlas = nullptr;
	SDL_DestroyTexture(m_texture);
}

void Atlas::create(int size)
{
	m_texture = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, size, size);
	if (!m_texture) log_error(std::string("No texture for pictures: ") + SDL_GetError());
	SDL_SetTextureBlendMode(m_texture, SDL_BLENDMODE_BLEND);
	SDL_SetTextureScaleMode(m_texture, SDL_ScaleModeLinear);
	m_size = size;
}

void Atlas::empty(float scale)
{
	m_scale = scale;
	static int s_generation = 0;
	m_generation = ++s_generation;
	m_is_full = false;
	m_was_emptied = true;
	m_letters_left = INT_MAX;
	m_regions.clear();
	m_missing.assign(m_expected.begin(), m_expected.end());
	m_skyline = {{0, 0}};
	m_used = 0;
	Pixels dot(4, 4);
	std::fill(dot.colors.begin(), dot.colors.end(), 0xFFFFFFFF);
	m_dot = add(dot);
}

void Atlas::make_room()
{
	if (m_is_full || (m_size == m_largest && m_used > m_size / 10 * 8 * m_size)) empty(m_scale);
}

// Regions keep their place, so draw lists that are already built stay valid.
bool Atlas::grow()
{
	if (m_size * 2 > m_largest) return false;
	SDL_Texture* before = m_texture;
	const SDL_Rect part{0, 0, m_size, m_size};
	create(m_size * 2);
	SDL_Texture* target = SDL_GetRenderTarget(m_renderer);
	SDL_SetRenderTarget(m_renderer, m_texture);
	SDL_SetTextureBlendMode(before, SDL_BLENDMODE_NONE);
	// The software renderer leaves the colour of the last thing it drew on the texture.
	SDL_SetTextureColorMod(before, 255, 255, 255);
	SDL_SetTextureAlphaMod(before, 255);
	SDL_RenderCopy(m_renderer, before, &part, &part);
	SDL_SetRenderTarget(m_renderer, target);
	SDL_DestroyTexture(before);
	m_skyline.push_back({part.w, 0});
	return true;
}

// Skyline packing: each picture goes where the used part of the texture reaches least far down.
bool Atlas::find_room(int width, int height, int& x, int& y)
{
	int best = INT_MAX, first = 0, last = 0;
	for (int i = 0; i < int(m_skyline.size()) && m_skyline[i].x + width <= m_size; i++) {
		int depth = 0, end = i;
		for (; end < int(m_skyline.size()) && m_skyline[end].x < m_skyline[i].x + width; end++)
			depth = std::max(depth, m_skyline[end].depth);
		if (depth + height > m_size || depth + height >= best) continue;
		best = depth + height, first = i, last = end;
		x = m_skyline[i].x, y = depth;
	}
	if (best == INT_MAX) return false;
	const Step rest{x + width, m_skyline[last - 1].depth}; // what stays of the last step that it covers
	const int next = last < int(m_skyline.size()) ? m_skyline[last].x : m_size;
	m_skyline.erase(m_skyline.begin() + first, m_skyline.begin() + last);
	if (rest.x < next) m_skyline.insert(m_skyline.begin() + first, rest);
	m_skyline.insert(m_skyline.begin() + first, {x, best});
	return true;
}

// Copies a picture into the texture with its edge repeated around it. A large one goes in strips through a
// reused buffer, because mapping fresh memory for all of it takes longer than the copy.
static void upload_framed(SDL_Texture* texture, const Pixels& picture, const SDL_Rect& place)
{
	constexpr int STRIP_PIXELS = 1 << 16;
	static std::vector<uint32_t> s_strip;
	const int rows = std::max(1, STRIP_PIXELS / place.w);
	s_strip.resize(size_t(std::max(STRIP_PIXELS, place.w)));
	for (int top = 0; top < place.h; top += rows) {
		const SDL_Rect strip{place.x, place.y + top, place.w, std::min(rows, place.h - top)};
		uint32_t* to = s_strip.data();
		for (int y = top; y < top + strip.h; y++) {
			const uint32_t* const row =
			    &picture.colors[size_t(std::clamp(y - EDGE, 0, picture.height - 1)) * picture.width];
			to = std::fill_n(to, EDGE, row[0]);
			to = std::copy_n(row, picture.width, to);
			to = std::fill_n(to, EDGE, row[picture.width - 1]);
		}
		SDL_UpdateTexture(texture, &strip, s_strip.data(), place.w * 4);
	}
}

Atlas::Region Atlas::add(const Pixels& picture)
{
	if (picture.width == 0 || picture.height == 0) return {};
	const int width = picture.width + 2 * EDGE, height = picture.height + 2 * EDGE;
	int x, y;
	while (!find_room(width, height, x, y))
		if (!grow()) {
			m_is_full = true;
			return {};
		}
	m_used += width * height;
	upload_framed(m_texture, picture, {x, y, width, height});
	return {float(x + EDGE),       float(y + EDGE),     float(picture.width),
	        float(picture.height), float(picture.left), float(picture.top)};
}

// Sizes count quarters of a pixel: finer steps cannot be seen, and texts that shrink to fit share their
// letters.
Atlas::Key Atlas::key_of(uint64_t kind, uint64_t what, float size, float more)
{
	const auto quarters = [](float value) { return value > 0 ? uint32_t(double(value) * 4 + 0.5) : 0; };
	return {kind << 56 | what, quarters(size), quarters(more)};
}

template<class Make>
const Atlas::Region& Atlas::get(uint64_t kind, uint64_t what, float size, float more, Make&& make)
{
	const Key key = key_of(kind, what, size, more);
	const auto found = m_regions.find(key);
	if (found != m_regions.end()) return found->second;
	const Region region = add(make(float(key.size) / 4, float(key.more) / 4));
	return m_is_full && region.width == 0 ? NOTHING : m_regions[key] = region; // Retried once there is room.
}

const Atlas::Region& Atlas::letter(uint32_t glyph, float size, float outline)
{
	if (const auto found = m_regions.find(key_of(LETTER, glyph, size, outline)); found != m_regions.end())
		return found->second;
	// A letter is drawn on top of its outline. Making both in turn lets the font rasterise it once.
	if (outline > 0) letter(glyph, size, 0);
	if (m_sprites && --m_letters_left < 0) {
		m_num_stand_ins++;
		return NOTHING;
	}
	return get(LETTER, glyph, size, outline,
	           [&](float s, float o) { return make_letter(glyph, std::max(s, 1.f), o); });
}

static Pixels recolor(Pixels picture, Coloring coloring)
{
	if (coloring == Coloring::Original) return picture;
	for (uint32_t& color : picture.colors) {
		const uint32_t grey = ((color >> 16 & 255) * 77 + (color >> 8 & 255) * 151 + (color & 255) * 28) >> 8;
		color = (color & 0xFF000000) | (coloring == Coloring::Grey ? grey : 255) * 0x010101;
	}
	return picture;
}

const Atlas::Region& Atlas::sprite(const Image& image, int size, Coloring coloring)
{
	size = std::clamp(size, 1, LARGEST_SPRITE);
	if (!m_sprites)
		return get(SPRITE, uint64_t(image.number), float(size), float(coloring),
		           [&](float, float) { return recolor(make_sprite(image.sprite, size), coloring); });

	if (const Region& ready = cached_sprite(image, size, coloring); &ready != &NOTHING) return ready;
	m_sprites->request(image, size, SpriteCache::Priority::Visible);
	m_num_stand_ins++;
	return cached_sprite(image, m_sprites->nearest_size(image, size), coloring);
}

// Returns the sprite if it is in the texture or can be copied there from the cache, else NOTHING.
const Atlas::Region& Atlas::cached_sprite(const Image& image, int size, Coloring coloring)
{
	// The cache is asked first so that it counts the use: pictures in view are needed again when the texture
	// is emptied.
	const Pixels* const picture = m_sprites->find(image, size);
	const auto found = m_regions.find(key_of(SPRITE, uint64_t(image.number), float(size), float(coloring)));
	if (found != m_regions.end()) return found->second;
	if (!picture) return NOTHING;
	if (coloring == Coloring::Original) // needs no copy
		return get(SPRITE, uint64_t(image.number), float(size), float(coloring),
		           [&](float, float) -> const Pixels& { return *picture; });
	return get(SPRITE, uint64_t(image.number), float(size), float(coloring),
	           [&](float, float) { return recolor(*picture, coloring); });
}

void Atlas::make_sprites_in_background()
{
	while (grow()) {} // Growing later would cost a frame.
	try {
		m_sprites = std::make_unique<SpriteCache>();
	} catch (const std::system_error&) {
		return; // No thread can be started, so sprites are composed when they are first drawn.
	}
	s_background_atlas = this;
}

bool Atlas::is_prefetching() { return s_background_atlas; }

void Atlas::prefetch(const Image& image, float units)
{
	if (!s_background_atlas || image.is_shape || units <= 0) return;
	const int size = std::clamp(int(std::lround(units * s_background_atlas->m_scale)), 1, LARGEST_SPRITE);
	s_background_atlas->m_sprites->request(image, size, SpriteCache::Priority::Ahead);
}

void Atlas::prefetch(const TextLayout& text)
{
	if (!s_background_atlas || !text.style()) return;
	const float size = text.letter_size();
	const float outline = text.outline();
	for (const TextLayout::Letter& letter : text.letters()) {
		if (Fonts::is_emoji(letter.glyph)) continue; // takes too long for a calm frame
		const ExpectedLetter expected{letter.glyph, size, outline};
		if (s_background_atlas->m_expected.insert(expected).second)
			s_background_atlas->m_missing.push_back(expected);
	}
}

void Atlas::make_expected_letters()
{
	const int left_afterwards = m_letters_left - EXPECTED_LETTERS_A_FRAME;
	while (!m_missing.empty() && m_letters_left > left_afterwards) {
		const auto [glyph, size, outline] = m_missing.back();
		m_missing.pop_back();
		letter(glyph, size * m_scale, outline * m_scale);
	}
}

void Atlas::collect_sprites()
{
	if (!m_sprites) return;
	if (m_sprites->collect() || m_letters_left < 0) m_num_deliveries++;
	const int saved = std::clamp(m_letters_left, 0, NEW_LETTERS_AT_ONCE - NEW_LETTERS_A_FRAME);
	m_letters_left = std::exchange(m_was_emptied, false) ? INT_MAX : saved + NEW_LETTERS_A_FRAME;
	if (m_letters_left == NEW_LETTERS_AT_ONCE) make_expected_letters();
}

const Atlas::Region& Atlas::corner(float radius_x, float radius_y)
{
	return get(CORNER, 0, radius_x, radius_y, [](float x, float y) { return make_corner(x, y); });
}

const Atlas::Region& Atlas::soft_corner(float radius_x, float radius_y)
{
	return get(CORNER, 1, std::max(radius_x, 0.5f), std::max(radius_y, 0.5f),
	           [](float x, float y) { return make_corner(x, y, 1); });
}

const Atlas::Region& Atlas::shadow(float radius, float blur)
{
	return get(SHADOW, 0, radius, blur, make_shadow);
}

const Atlas::Region& Atlas::glow()
{
	constexpr float SIZE = 192; // pixels; it has no detail, so one picture serves all sizes
	return get(GLOW, 0, SIZE, 0, [](float s, float) { return make_glow(int(s)); });
}

const Atlas::Region& Atlas::tip(int size)
{
	return get(TIP, 0, float(size), 0, [](float s, float) { return make_tip(int(s)); });
}

} // namespace engine
