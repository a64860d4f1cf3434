#include "engine/render/text_layout.h"

#include "engine/render/fonts.h"
#include "engine/render/look.h"
#include "engine/system/languages.h"
#include "engine/values/utf8.h"

#include <algorithm>
#include <charconv>
#include <memory>
#include <unicode/brkiter.h>
#include <unicode/uchar.h>

namespace engine {

static constexpr float LINE = Fonts::ASCENT + Fonts::DESCENT;
static constexpr float SMALLEST = 11, STEP = 0.01f; // how far letters shrink to fit, in units, and how finely

// Lays out one text: reads its letters, breaks them into lines and positions them. Widths are multiples of
// the font size, which is known only once the lines fit.
class TextSetter {
public:
	TextSetter(TextLayout& layout, std::string_view text, const TextOptions& options)
	    : m_layout(layout), m_text(text), m_options(options), m_fonts(Fonts::main())
	{
		m_fonts.set_language(player_language());
		read();
		settle_size();
		if (!fits())
			cut();
		else if (m_has_breaks) {
			keep_phrases();
			if (m_options.anchor.x == 0.5f)
				balance_lines();
			else if (is_end_lonely())
				balance_lines(m_lines.size() - 2);
		}
		place();
	}

private:
	struct Item {
		uint32_t glyph, color;
		int byte, end;
		float advance;
		float offset = 0; // centres a digit that is narrower than its place
		bool has_fixed_width = false;
		bool is_space = false, is_end = false; // the end of a line that the text asks for
		bool can_break = false;                // a line may begin here
		bool is_soft_break = false; // without width; a soft hyphen is drawn if its line ends with it
	};
	struct Line {
		size_t first, last; // items; `last` is one past the line's end
		float width;        // without the spaces at its end
	};

	void read();
	bool read_code(size_t& position);
	bool read_soft_break(size_t& position, Item& item);
	void find_breaks();
	void break_lines(float part = 1, size_t num_kept = 0);
	float hyphen_before(size_t item);
	void add_line(size_t first, size_t last);
	float widest() const;
	bool fits() const;
	void settle_size();
	void keep_phrases();
	bool is_end_lonely() const;
	void balance_lines(size_t num_kept = 0);
	void cut();
	void place();

	TextLayout& m_layout;
	std::string_view m_text;
	const TextOptions& m_options;
	Fonts& m_fonts;
	std::vector<Item> m_items;
	std::vector<Line> m_lines;
	std::vector<uint32_t> m_colors;
	float m_size = 0;
	bool m_has_breaks = false, m_is_word_broken = false;
};

TextLayout::TextLayout(std::string_view utf8, const TextStyle* style, const TextOptions& options)
    : m_style(style)
{
	m_letter_size = options.size > 0 ? options.size : style->size;
	TextSetter(*this, utf8, options);
}

float TextLayout::outline() const { return m_style->outline_size * (m_letter_size / m_style->size); }

Vec2 TextLayout::caret(int byte) const
{
	for (const Letter& letter : m_letters)
		if (letter.byte >= byte) return {letter.x, letter.y};
	return m_end;
}

bool TextSetter::read_code(size_t& position)
{
	const std::string_view rest = m_text.substr(position);
	if (rest.starts_with("[-]")) {
		if (!m_colors.empty()) m_colors.pop_back();
		position += 3;
		return true;
	}
	if (rest.size() < 8 || rest[0] != '[' || rest[7] != ']') return false;
	uint32_t color = 0;
	const auto [end, error] = std::from_chars(rest.data() + 1, rest.data() + 7, color, 16);
	if (error != std::errc() || end != rest.data() + 7) return false;
	m_colors.push_back(color);
	position += 8;
	return true;
}

// A soft hyphen takes the glyph of a hyphen, and a zero width space has none.
bool TextSetter::read_soft_break(size_t& position, Item& item)
{
	for (const std::string_view mark : {SOFT_HYPHEN, ZERO_WIDTH_SPACE}) {
		if (!m_text.substr(position).starts_with(mark)) continue;
		position += mark.size();
		std::string_view hyphen = "-";
		if (mark == SOFT_HYPHEN) item.glyph = m_fonts.next_glyph(hyphen);
		item.is_soft_break = item.has_fixed_width = true;
		return true;
	}
	return false;
}

void TextSetter::read()
{
	m_items.reserve(m_text.size());
	for (size_t position = 0; position < m_text.size();) {
		if (m_options.has_codes && m_text[position] == '[' && read_code(position)) continue;
		Item item{.glyph = 0,
		          .color = m_colors.empty() ? TextLayout::NO_COLOR : m_colors.back(),
		          .byte = int(position),
		          .end = 0,
		          .advance = 0};
		if (m_text[position] == '\n') {
			item.is_end = true;
			position++;
		} else if (!read_soft_break(position, item)) {
			std::string_view rest = m_text.substr(position);
			item.glyph = m_fonts.next_glyph(rest);
			position = m_text.size() - rest.size();
			item.advance = m_fonts.advance(item.glyph);
			item.is_space = m_text[item.byte] == ' ';
			if (m_options.has_equal_digits && m_text[item.byte] >= '0' && m_text[item.byte] <= '9') {
				std::string_view zero = "0";
				const float width = m_fonts.advance(m_fonts.next_glyph(zero));
				item.offset = (width - item.advance) / 2;
				item.advance = width;
				item.has_fixed_width = true;
			} else if (!m_items.empty() && !m_items.back().is_end && !m_items.back().has_fixed_width)
				m_items.back().advance += m_fonts.kerning(m_items.back().glyph, item.glyph);
		}
		item.end = int(position);
		m_items.push_back(item);
	}
}

// ICU's dictionary lacks many words and would break them: most of those in hiragana, which here end only with
// a particle or before a mark, and those with a prefix, a suffix or a second verb in kanji, such as 未解放,
// 使用中 and 受け取る. Chinese lines avoid the same breaks, which does no harm.
static bool splits_japanese_word(char16_t before, char16_t after)
{
	const auto is_one_of = [](std::u16string_view letters, char16_t letter) {
		return letters.find(letter) != letters.npos;
	};
	const auto is_hiragana = [](char16_t letter) { return letter >= u'ぁ' && letter <= u'ゟ'; };
	if (after == u'ー' || is_one_of(u"おご未新高全超受満", before)) return true;
	if (is_hiragana(after)) // A particle stays with the quotation before it.
		return is_one_of(u"」）", before) || (u_isalnum(before) && !is_one_of(u"をはがにでのともへ", before));
	if (is_hiragana(before)) return is_one_of(u"かけきべみり", before) && is_one_of(u"月取込合替", after);
	return u_isalnum(before) && is_one_of(u"中会先分券員日時月済率目類座", after);
}

// ICU's phrase rules keep Japanese, Chinese and Korean words whole, together with the particles that follow
// them. It has them for Japanese only, but they treat every other language as the general rules do.
void TextSetter::find_breaks()
{
	static UErrorCode s_error = U_ZERO_ERROR;
	static const std::unique_ptr<icu::BreakIterator> s_breaks(
	    icu::BreakIterator::createLineInstance(icu::Locale("ja@lw=phrase"), s_error));
	m_has_breaks = true;
	if (!s_breaks) {
		for (size_t i = 1; i < m_items.size(); i++) m_items[i].can_break = m_items[i - 1].is_space;
		return;
	}
	icu::UnicodeString plain;
	std::vector<int> starts;
	for (const Item& item : m_items) {
		starts.push_back(plain.length());
		plain.append(icu::UnicodeString::fromUTF8({m_text.data() + item.byte, item.end - item.byte}));
	}
	s_breaks->setText(plain);
	for (size_t i = 1; i < m_items.size(); i++)
		m_items[i].can_break = s_breaks->isBoundary(starts[i]) &&
		                       !splits_japanese_word(plain.charAt(starts[i] - 1), plain.charAt(starts[i]));
}

// Returns the width of the hyphen that shows if a line ends before this item; 0 if there is none.
float TextSetter::hyphen_before(size_t item)
{
	const bool is_hyphen =
	    item > 0 && item < m_items.size() && m_items[item - 1].is_soft_break && m_items[item - 1].glyph != 0;
	return is_hyphen ? m_fonts.advance(m_items[item - 1].glyph) : 0;
}

void TextSetter::add_line(size_t first, size_t last)
{
	float width = 0, ink = 0;
	for (size_t i = first; i < last; i++) {
		width += m_items[i].advance;
		if (!m_items[i].is_space) ink = width;
	}
	ink += hyphen_before(last);
	m_lines.push_back({first, last, m_options.width > 0 ? ink : width});
}

// Breaks the text into lines, or what follows those that are kept. `part` is their greatest width, as a
// fraction of the box's.
void TextSetter::break_lines(float part, size_t num_kept)
{
	size_t first = num_kept > 0 ? m_lines[num_kept].first : 0;
	m_lines.resize(num_kept);
	m_is_word_broken = false;
	const float room =
	    m_options.can_wrap && m_options.width > 0 ? (part * m_options.width + 0.01f) / m_size : 1e9f;
	size_t chance = 0, soft_chance = 0;
	float width = 0;
	for (size_t i = first; i < m_items.size(); i++) {
		const Item& item = m_items[i];
		if (item.is_end) {
			add_line(first, i);
			first = i + 1, width = 0;
			continue;
		}
		if (item.can_break && i > first) {
			if (!m_items[i - 1].is_soft_break)
				chance = i;
			else if (width + hyphen_before(i) <= room)
				soft_chance = i;
		}
		width += item.advance;
		if (width <= room || item.is_space || i == first) continue;
		if (!m_has_breaks) { // most texts never get here
			find_breaks();
			return break_lines(part, num_kept);
		}
		if (chance <= first) chance = soft_chance; // only in a word that is wider than the box
		if (chance <= first) {
			m_is_word_broken = true;
			chance = i;
		}
		add_line(first, chance);
		first = chance, width = 0;
		for (size_t k = first; k <= i; k++) width += m_items[k].advance;
	}
	add_line(first, m_items.size());
}

float TextSetter::widest() const
{
	float width = 0;
	for (const Line& line : m_lines) width = std::max(width, line.width);
	return width * m_size;
}

// Returns whether the lines fit into the box at the present font size. The space below the last line's
// letters may lie outside the box, because it is empty.
bool TextSetter::fits() const
{
	const float height = float(m_lines.size()) * LINE * m_size;
	return !m_is_word_broken && (m_options.width <= 0 || widest() <= m_options.width + 0.01f) &&
	       (m_options.max_lines <= 0 || int(m_lines.size()) <= m_options.max_lines) &&
	       (m_options.height <= 0 || m_lines.size() == 1 ||
	        height <= m_options.height + Fonts::DESCENT * m_size);
}

void TextSetter::settle_size()
{
	const float full = m_layout.m_letter_size;
	for (float part = 1; part == 1 || full * part >= SMALLEST; part -= STEP) {
		m_size = full * part;
		break_lines();
		if (fits() || !m_options.can_shrink) break;
	}
	m_layout.m_letter_size = m_size;
}

// Lets no line end within a coloured phrase, which is read as one, unless the text would no longer fit. A
// colour within another one belongs to the same phrase.
void TextSetter::keep_phrases()
{
	const auto is_colored = [](const Item& item) { return item.color != TextLayout::NO_COLOR; };
	for (size_t i = 0; i < m_items.size(); i++) {
		if (!is_colored(m_items[i]) || m_items[i].is_space) continue;
		std::vector<Item*> breaks;
		while (++i < m_items.size() && is_colored(m_items[i]))
			if (m_items[i].can_break) breaks.push_back(&m_items[i]);
		if (breaks.empty()) continue;
		for (Item* const item : breaks) item->can_break = false;
		break_lines();
		if (fits()) continue;
		for (Item* const item : breaks) item->can_break = true;
		break_lines();
	}
}

// Returns whether the last line is so short that it looks like a mistake. What a player writes is left alone,
// because words would jump between the lines.
bool TextSetter::is_end_lonely() const
{
	return m_options.has_codes && m_lines.size() > 1 && m_lines.back().width * m_size < widest() / 3;
}

// Makes the lines as short as their number allows, which is when they are about equally long. Lines that are
// kept stay as they are; below them, the last line does not become the longest.
void TextSetter::balance_lines(size_t num_kept)
{
	const size_t count = m_lines.size();
	float narrow = 0, wide = 1;
	while (wide - narrow > 0.01f) {
		const float part = (narrow + wide) / 2;
		break_lines(part, num_kept);
		const bool is_last_longest = num_kept > 0 && m_lines.back().width > m_lines[num_kept].width;
		(m_lines.size() == count && !m_is_word_broken && !is_last_longest ? wide : narrow) = part;
	}
	break_lines(wide, num_kept);
}

// Leaves out the lines that are too many and ends the last one with an ellipsis.
void TextSetter::cut()
{
	m_layout.m_is_cut = true;
	size_t lines = m_lines.size();
	if (m_options.max_lines > 0) lines = std::min(lines, size_t(m_options.max_lines));
	if (m_options.height > 0) {
		const float line = LINE * m_size;
		lines = std::min(lines, size_t(std::max(1.f, (m_options.height + Fonts::DESCENT * m_size) / line)));
	}
	const bool is_too_wide =
	    m_options.width > 0 && m_lines[lines - 1].width * m_size > m_options.width + 0.01f;
	if (lines == m_lines.size() && !is_too_wide) return;
	m_lines.resize(lines);
	Line& line = m_lines.back();
	std::string_view dots = "…";
	Item ellipsis{
	    .glyph = m_fonts.next_glyph(dots), .color = TextLayout::NO_COLOR, .byte = 0, .end = 0, .advance = 0};
	ellipsis.advance = m_fonts.advance(ellipsis.glyph);
	const float room = m_options.width > 0 ? m_options.width / m_size - ellipsis.advance : 1e9f;
	size_t last = line.last;
	float width = line.width;
	while (last > line.first && (width > room || m_items[last - 1].is_space))
		width -= m_items[--last].advance;
	if (last < m_items.size()) ellipsis.byte = m_items[last].byte;
	m_items.resize(last);
	m_items.push_back(ellipsis);
	line = {line.first, m_items.size(), width + ellipsis.advance};
}

void TextSetter::place()
{
	TextLayout& l = m_layout;
	const float step = LINE * m_size;
	l.m_line_count = m_items.empty() ? 0 : int(m_lines.size());
	l.m_size = {widest(), float(m_lines.size()) * step};
	l.m_box = {m_options.width > 0 ? m_options.width : l.m_size.x,
	           m_options.height > 0 ? m_options.height : l.m_size.y};
	const float top = l.m_size.y - l.m_box.y / 2 + (l.m_box.y - l.m_size.y) * m_options.anchor.y;
	float y = top - Fonts::ASCENT * m_size;
	l.m_letters.reserve(m_items.size());
	for (const Line& line : m_lines) {
		float x = -l.m_box.x / 2 + (l.m_box.x - line.width * m_size) * m_options.anchor.x;
		for (size_t i = line.first; i < line.last; i++) {
			if (m_items[i].is_soft_break && (i + 1 < line.last || hyphen_before(i + 1) == 0)) continue;
			l.m_letters.push_back(
			    {m_items[i].glyph, x + m_items[i].offset * m_size, y, m_items[i].color, m_items[i].byte});
			x += m_items[i].advance * m_size;
		}
		l.m_end = {x, y};
		y -= step;
	}
}

} // namespace engine
