// The texture from which everything is drawn: letters, sprites and the parts of shapes.
#pragma once

#include "engine/values/math.h"

#include <compare>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <set>
#include <unordered_map>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class SpriteCache;
class TextLayout;
struct Image;
enum class Coloring : uint8_t;

// A picture in memory, 0xAARRGGBB with straight (not premultiplied) alpha.
struct Pixels {
	int width = 0, height = 0;
	int left = 0, top = 0; // offset of its upper left corner from the point it is drawn at
	std::vector<uint32_t> colors;

	Pixels() = default;
	Pixels(int w, int h) : width(w), height(h), colors(size_t(w) * h) {}
	uint32_t& at(int x, int y) { return colors[size_t(y) * width + x]; }
	uint32_t at(int x, int y) const { return colors[size_t(y) * width + x]; }
};

// Rasterises each picture for the exact pixels that it covers, on first use, and keeps it. A full texture
// doubles in size; at its largest it is emptied before the next frame, which starts a new generation.
class Atlas {
public:
	struct Region { // in pixels of the texture
		float x, y, width, height;
		float left, top;
	};

	static constexpr int LARGEST = 4096;                      // side of the texture, in pixels
	Atlas(SDL_Renderer* renderer, float scale, int size = 0); // size in pixels; 0 selects the default
	~Atlas();

	float scale() const { return m_scale; }         // pixels per unit
	int generation() const { return m_generation; } // unique among all atlases
	int size() const { return m_size; }
	SDL_Texture* texture() const { return m_texture; }
	bool takes_whole_pixels() const { return m_takes_whole_pixels; } // true for the software renderer
	void empty(float scale); // Drops all regions, which makes every draw list stale.
	void make_room();        // Call between frames: empties a nearly full texture.

	// From now on sprites are made on worker threads. Until one is ready, sprite() returns another size of
	// it, or an empty region, and counts a stand-in. letter() likewise returns an empty region once the frame
	// has made its new letters, except right after the atlas was emptied. A frame may make
	// NEW_LETTERS_A_FRAME, and those that earlier frames did not need: after a calm moment a new screen has
	// all its text in its first frame. The shop in Russian needs the most: 160 that were not prefetched.
	static constexpr int NEW_LETTERS_A_FRAME = 24;     // at most 1 ms
	static constexpr int NEW_LETTERS_AT_ONCE = 240;    // 3 to 6 ms
	static constexpr int EXPECTED_LETTERS_A_FRAME = 3; // of those that were prefetched; less than 0.1 ms
	void make_sprites_in_background();
	// These request a sprite, or the letters of a text, ahead of their first use. Letters are made in calm
	// moments, and again after the atlas was emptied. Both functions do nothing unless an atlas makes sprites
	// in the background.
	static void prefetch(const Image& image, float units);
	static void prefetch(const TextLayout& text);
	static bool is_prefetching();
	void collect_sprites();                               // Call between frames.
	int num_stand_ins() const { return m_num_stand_ins; } // Counts the stand-ins returned.
	// Counts the frames that began with new sprites, or with letters that the last frame had refused.
	int num_deliveries() const { return m_num_deliveries; }
	const SpriteCache* sprite_cache() const { return m_sprites.get(); } // Null without worker threads.

	// The regions below are valid until the atlas is emptied. Sizes are in pixels.
	const Region& dot() const { return m_dot; }                      // white
	const Region& letter(uint32_t glyph, float size, float outline); // white, but emoji are coloured
	const Region& sprite(const Image& image, int size, Coloring coloring = {});
	const Region& corner(float radius_x, float radius_y); // white, the upper left quarter
	// Like corner(), with a transparent pixel at the outer edges to keep them smooth when rotated.
	const Region& soft_corner(float radius_x, float radius_y);
	const Region& shadow(float radius, float blur); // white, the upper left corner
	const Region& glow();                           // white, round, fading from the middle to the edge
	const Region& tip(int size);                    // white, points down

private:
	template<class Make> const Region& get(uint64_t kind, uint64_t what, float size, float more, Make&& make);
	const Region& cached_sprite(const Image& image, int size, Coloring coloring);
	void make_expected_letters();
	Region add(const Pixels& picture);
	bool find_room(int width, int height, int& x, int& y);
	bool grow();
	void create(int size);

	struct ExpectedLetter { // in units
		uint32_t glyph;
		float size, outline;
		auto operator<=>(const ExpectedLetter&) const = default;
	};
	struct Step { // From x to the next step, the texture is occupied down to this depth.
		int x, depth;
	};
	struct Key {
		uint64_t what;
		uint32_t size;
		uint32_t more;
		bool operator==(const Key&) const = default;
	};
	static Key key_of(uint64_t kind, uint64_t what, float size, float more);
	struct Hash {
		size_t operator()(const Key& key) const;
	};

	SDL_Renderer* m_renderer;
	SDL_Texture* m_texture = nullptr;
	int m_size = 0;
	int m_largest;
	bool m_takes_whole_pixels; // the software renderer
	std::vector<Step> m_skyline;
	int m_used = 0; // occupied area in pixels
	std::unordered_map<Key, Region, Hash> m_regions;
	Region m_dot{};
	float m_scale;
	int m_generation = 0;
	bool m_is_full = false;
	std::unique_ptr<SpriteCache> m_sprites;
	std::set<ExpectedLetter> m_expected;   // all that were ever prefetched
	std::vector<ExpectedLetter> m_missing; // those of them that this generation still lacks
	int m_num_stand_ins = 0;
	int m_num_deliveries = 0;
	int m_letters_left = 0; // how many new letters this frame may still make; negative when one was refused
	bool m_was_emptied = false; // since the last frame began
};

} // namespace engine
