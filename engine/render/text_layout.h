// A text broken into lines, with a position for every letter.
#pragma once

#include "engine/values/math.h"

#include <string_view>
#include <vector>

namespace engine {

struct TextStyle;

struct TextOptions {
	float size = 0;    // font size in units; 0 uses the style's
	float width = 0;   // of the box; 0 fits the text, which then never wraps
	float height = 0;  // of the box; 0 fits the text
	int max_lines = 0; // 0 means unlimited
	// Alignment within the box: 0 is left or bottom, 1 is right or top.
	Vec2 anchor{0.5f, 0.5f};
	bool can_wrap = true;
	bool can_shrink = true;        // reduces the font size until the text fits the box
	bool has_codes = true;         // [RRGGBB] colours what follows, [-] restores the previous colour
	bool has_equal_digits = false; // every digit is as wide as a zero, so changing numbers do not jitter

	bool operator==(const TextOptions&) const = default;
};

// A layout is independent of the window's size. Create one when the text changes and keep it; drawing it is
// cheap.
class TextLayout {
public:
	struct Letter {
		uint32_t glyph;
		float x, y;     // pen position on the baseline, in units from the box's centre, y up
		uint32_t color; // 0xRRGGBB from a colour code, else NO_COLOR
		int byte;       // offset in the UTF-8 text
	};
	static constexpr uint32_t NO_COLOR = ~0u;

	TextLayout() = default;
	TextLayout(std::string_view utf8, const TextStyle* style, const TextOptions& options = {});

	Vec2 size() const { return m_size; }                // of the text
	Vec2 box() const { return m_box; }                  // of its box
	float letter_size() const { return m_letter_size; } // after shrinking
	float outline() const;                              // the width of the outline in units, after shrinking
	int line_count() const { return m_line_count; }
	int letter_count() const { return int(m_letters.size()); } // including spaces
	bool is_cut() const { return m_is_cut; }                   // true if the text overflows its box
	const TextStyle* style() const { return m_style; }
	const std::vector<Letter>& letters() const { return m_letters; }

	Vec2 caret(int byte) const; // Returns the baseline position before the letter at that offset.

private:
	friend class TextSetter;
	const TextStyle* m_style = nullptr;
	std::vector<Letter> m_letters;
	Vec2 m_size, m_box, m_end;
	float m_letter_size = 0;
	int m_line_count = 0;
	bool m_is_cut = false;
};

} // namespace engine
