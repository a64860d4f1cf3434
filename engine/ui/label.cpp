#include "engine/ui/label.h"

#include "engine/content/texts.h"
#include "engine/objects/scene_object.h"
#include "engine/render/atlas.h"
#include "engine/render/draw_list.h"
#include "engine/render/look.h"
#include "engine/render/text_layout.h"
#include "engine/system/languages.h"

#include <algorithm>

namespace engine {

struct UILabel::Layout {
	TextOptions options;
	TextLayout text;
};

UILabel::UILabel() = default;
UILabel::~UILabel() = default;

void UILabel::on_wake()
{
	if (m_key.empty()) return;
	Texts::on_language_changed_event().add<&UILabel::on_language_changed>(this);
	take_text(Texts::get(m_key));
}

// ---- Text -----------------------------------------------------------------------

// Cuts out what stands between brackets, and the brackets.
std::string UILabel::without_codes(std::string text)
{
	for (size_t open; (open = text.find('[')) != text.npos;) {
		const size_t close = text.find(']');
		if (close == text.npos || close < open) break;
		text.erase(open, close + 1 - open);
	}
	return text;
}

void UILabel::set_text(std::string text)
{
	m_key.clear();
	if (text == m_text && !text.empty()) return;
	take_text(std::move(text));
	object().set_active(!m_text.empty());
}

void UILabel::take_text(std::string text)
{
	if (m_line_break) {
		size_t space = text.find(' ', text.size() / 2);
		if (space == text.npos) space = text.rfind(' ', text.size() / 2);
		m_line_break->set_text(space == text.npos ? std::string() : text.substr(space + 1));
		if (space != text.npos) text.resize(space);
	}
	if (!m_supports_encoding) text = without_codes(std::move(text));
	if (text == m_text) return;
	m_text = std::move(text);
	text_changed();
}

void UILabel::on_language_changed()
{
	if (m_key.empty()) return;
	take_text(Texts::get(m_key));
	text_changed(); // The same characters may take another font.
}

void UILabel::set_supports_encoding(bool supports)
{
	m_supports_encoding = supports;
	if (!supports) m_text = without_codes(std::move(m_text));
	text_changed();
}

void UILabel::text_changed()
{
	m_layout.reset();
	Invalidate(false);
	layout_changed();
}

void UILabel::start_incrementing(Routine routine)
{
	set_equal_digits(true);
	m_coroutine_increment.start(this, std::move(routine));
}

// ---- Look -----------------------------------------------------------------------

void UILabel::set_style(const std::string& name)
{
	const TextStyle& style = *Look::main().style(name);
	m_style = name;
	m_effect_color = style.effect();
	set_color(style.color.with_alpha(style.color.a * alpha()));
	text_changed();
}

void UILabel::set_font_size(float size)
{
	m_font_size = size;
	text_changed();
}

void UILabel::set_effect_color(const Color& color)
{
	m_effect_color = color;
	Invalidate(false);
}

void UILabel::set_alignment(Vec2 alignment)
{
	m_alignment = alignment;
	text_changed();
}

int UILabel::letter_count() const { return layout().letter_count(); }

// ---- Layout ---------------------------------------------------------------------

void UILabel::set_equal_digits(bool are_equal)
{
	if (std::exchange(m_equal_digits, are_equal) != are_equal) text_changed();
}

TextOptions UILabel::options() const
{
	TextOptions options;
	options.can_wrap = width_from() != SizeFrom::Content;
	options.size = m_font_size;
	options.max_lines = m_max_lines;
	options.anchor = m_alignment;
	options.has_codes = m_supports_encoding;
	options.has_equal_digits = m_equal_digits;
	return options;
}

const TextLayout& UILabel::lay_out(const TextOptions& options) const
{
	if (!m_layout || m_layout->options != options)
		m_layout =
		    std::make_unique<Layout>(options, TextLayout(m_text, Look::main().style(m_style), options));
	return m_layout->text;
}

// A label whose width follows its text stays on one line, and its letters shrink if there is no room for that
// line. A label with a given width wraps its text, and its letters shrink only if its height is given too.
Vec2 UILabel::content_size(Vec2 limit) const
{
	TextOptions options = this->options();
	if (width_from() != SizeFrom::Content) {
		options.width = width();
		return lay_out(options).size();
	}
	const Vec2 size = lay_out(options).size();
	m_natural_width = size.x;
	return {limit.x > 0 ? std::min(size.x, limit.x) : size.x, size.y};
}

const TextLayout& UILabel::layout() const
{
	TextOptions options = this->options();
	if (options.can_wrap || m_natural_width > width() + 0.01f) options.width = width();
	if (height_from() != SizeFrom::Content) options.height = height();
	return lay_out(options);
}

void UILabel::prefetch_letters(const SceneObject& object)
{
	if (!Atlas::is_prefetching()) return;
	// Most labels without an authored text show an amount.
	const std::string amount = player_number(1'234'567'890.5);
	for (const UILabel* const label : object.all_in_children<UILabel>())
		Atlas::prefetch(TextLayout(label->m_text.empty() ? amount : label->m_text,
		                           Look::main().style(label->m_style), label->options()));
}

void UILabel::paint(DrawList& list, const Place& place, float alpha)
{
	Color color = this->color(), effect = m_effect_color;
	color.a = alpha;
	effect.a *= alpha;
	list.text(layout(), place, color, effect);
}

} // namespace engine
