// The chain of fonts, and what is known of each letter.
#pragma once

#include "engine/render/atlas.h"

#include <string>
#include <string_view>

typedef struct _TTF_Font TTF_Font;

namespace engine {

// Quicksand, then Comfortaa for Cyrillic, Droid Sans Fallback for Chinese and Japanese, Nanum for Korean, and
// emoji. Widths are taken once from letters 1,000 pixels high, so that texts are equally long at every size.
class Fonts {
	enum Face : uint32_t { TEXT, CYRILLIC, CHINESE, KOREAN, EMOJI, FACES };

public:
	static constexpr float ASCENT = 1, DESCENT = 0.25f; // of a line, in sizes of its letters
	static constexpr float EMOJI_SIZE = 1.2f;           // of the square cell of an emoji inside a text
	static constexpr int EMOJI_PIXELS = 136;            // of that cell in the font

	static Fonts& main(); // The main thread's. Another thread needs an instance of its own.
	Fonts();              // Construct and destroy on the main thread.
	~Fonts();
	Fonts(const Fonts&) = delete;

	// The glyph at the start of the text, which is cut off. An emoji may be made of many characters.
	uint32_t next_glyph(std::string_view& text);
	static bool is_emoji(uint32_t glyph) { return glyph >> 24 == EMOJI; }
	static bool is_korean(uint32_t glyph) { return glyph >> 24 == KOREAN; }
	const std::string& text_of(uint32_t emoji) const { return m_emoji[emoji & 0xFFFFFF]; }

	float advance(uint32_t glyph); // in sizes of the letters, like kerning
	float kerning(uint32_t left, uint32_t right);

	// White, for letters of that many pixels; its left and top are seen from the pen on the base line.
	Pixels letter(uint32_t glyph, float size);
	// A square cell, its colours multiplied by alpha. Signs that are no emoji come as letters.
	Pixels picture(std::string_view glyph);

private:
	struct Metrics {
		int left, right, advance;
	};

	const Metrics& metrics(uint32_t glyph);
	uint32_t emoji(std::string_view cluster);

	TTF_Font* m_measured[FACES] = {};  // letters of 1,000 pixels
	TTF_Font* m_drawn[FACES] = {};     // letters of any size
	unsigned m_drawn_dots[FACES] = {}; // their size now
	std::unordered_map<uint32_t, Metrics> m_metrics;
	std::unordered_map<uint64_t, float> m_kerning;
	std::unordered_map<uint32_t, uint32_t> m_glyphs; // by character
	std::vector<std::string> m_emoji;                // the texts of emoji, by glyph
};

} // namespace engine
