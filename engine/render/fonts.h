// The fonts in their fallback order: glyph lookup, metrics and rasterising.
#pragma once

#include "engine/render/atlas.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

// Quicksand, then Manrope for Cyrillic, Droid Sans Fallback for Chinese, M+ for Japanese, Nanum for Korean,
// and emoji. Metrics are measured once at 1,000 pixels, so that the layout of a text is the same at any size.
class Fonts {
	enum Face : uint32_t { TEXT, CYRILLIC, CHINESE, JAPANESE, KOREAN, RARE_KOREAN, EMOJI, FACES };

public:
	static constexpr float ASCENT = 1, DESCENT = 0.25f; // as multiples of the font size
	static constexpr float EMOJI_SIZE = 1.2f;           // side of an emoji's cell in a text, in font sizes
	static constexpr int EMOJI_PIXELS = 136;            // side of that cell in the emoji font

	static Fonts& main(); // The main thread's instance. Every other thread needs its own.
	Fonts();              // Construct and destroy on the main thread.
	~Fonts();
	Fonts(const Fonts&) = delete;

	// Chinese and Japanese write many of the characters that they share differently, and each script of
	// Chinese has its own places for commas and full stops. Affects next_glyph() and shift().
	void set_language(const std::string& language);
	// Removes the first glyph from the text and returns it. An emoji may span several code points.
	uint32_t next_glyph(std::string_view& text);
	bool has_letter(char32_t character) const; // false if it would be drawn as an empty box
	static bool is_emoji(uint32_t glyph) { return glyph >> 24 == EMOJI; }
	const std::string& text_of(uint32_t emoji) const { return m_emoji[emoji & 0xFFFFFF]; }

	float advance(uint32_t glyph); // as a multiple of the font size, like kerning()
	float kerning(uint32_t left, uint32_t right);
	// Returns how far a Chinese punctuation mark is moved within its square, to the right and up, as a
	// multiple of the font size. Other glyphs stay in place.
	Vec2 shift(uint32_t glyph);

	// Returns a white glyph for a font size in pixels. Its offset is relative to the pen on the baseline. It
	// is valid until the next call.
	const Pixels& letter(uint32_t glyph, float size);
	// Returns the glyph in a square cell, with premultiplied alpha. A glyph that is not an emoji is white.
	Pixels picture(std::string_view glyph);

private:
	struct Metrics {
		int left, right, bottom, top, advance;
	};

	const Metrics& metrics(uint32_t glyph);
	uint32_t emoji(std::string_view cluster);
	Pixels draw(uint32_t glyph, float size);
	Face face_with(char32_t character) const; // FACES if there is none

	struct OpenFont;
	std::unique_ptr<OpenFont[]> m_fonts; // indexed by Face
	uint32_t m_last_glyph = 0;           // the letter that was drawn last
	float m_last_size = 0;
	Pixels m_last_letter;
	bool m_is_japanese = false;
	bool m_is_traditional_chinese = false;
	std::unordered_map<uint32_t, Metrics> m_metrics;
	std::unordered_map<uint64_t, float> m_kerning;
	std::unordered_map<uint32_t, uint32_t> m_glyphs; // glyphs by code point
	std::vector<std::string> m_emoji;                // UTF-8 of each emoji, by glyph index
};

} // namespace engine
