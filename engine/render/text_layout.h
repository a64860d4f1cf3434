// A text broken into lines, with a place for every letter.
#pragma once

#include "engine/core/math.h"

#include <string_view>
#include <vector>

namespace engine {

struct TextStyle;

struct TextOptions {
	float size = 0;    // of the letters, in units; 0 takes that of the style
	float width = 0;   // the box: 0 is as wide as the text, which then never wraps
	float height = 0;  // 0 is as high as the text
	int max_lines = 0; // 0 is any number
	// Where the text lies in its box: 0 is left or at the bottom, 1 right or at the top.
	Vec2 anchor{0.5f, 0.5f};
	bool can_wrap = true;
	bool can_shrink = true;        // makes the letters smaller until all fits into the box
	bool has_codes = true;         // [RRGGBB] colours what follows, [-] takes the colour before
	bool has_equal_digits = false; // every digit is as wide as a zero, so a changing number stands still

	bool operator==(const TextOptions&) const = default;
};

// Knows nothing of windows: a text has the same widths and lines at every window size. Lay a text out when it
// changes and keep the layout; drawing it is cheap.
class TextLayout {
public:
	struct Letter {
		uint32_t glyph;
		float x, y;     // its pen on the base line, in units from the middle of the box, upwards
		uint32_t color; // 0xRRGGBB by a code of the text, else NO_COLOR
		int byte;       // where it begins in the text
	};
	static constexpr uint32_t NO_COLOR = ~0u;

	TextLayout() = default;
	TextLayout(std::string_view utf8, const TextStyle* style, const TextOptions& options = {});

	Vec2 size() const { return m_size; }                // of the text
	Vec2 box() const { return m_box; }                  // of its box
	float letter_size() const { return m_letter_size; } // after shrinking
	int line_count() const { return m_line_count; }
	int letter_count() const { return int(m_letters.size()); } // as a typewriter counts, with spaces
	bool is_cut() const { return m_is_cut; }                   // even the smallest letters did not fit
	const TextStyle* style() const { return m_style; }
	const std::vector<Letter>& letters() const { return m_letters; }

	Vec2 caret(int byte) const; // the place before the letter that begins there, on the base line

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
