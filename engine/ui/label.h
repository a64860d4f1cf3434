// Text.
#pragma once

#include "engine/ui/widget.h"

#include <memory>
#include <string>

namespace engine {

class TextLayout;
struct TextOptions;

// Its object is switched on when it gets a text, and off when it gets none. One that was authored with a key
// of the table of texts follows the language until then.
class UILabel : public UIWidget {
	COMPONENT(UILabel, UIWidget)
	FIELDS(m_text, m_key, m_style, m_font_size, m_effect_color, m_supports_encoding, m_line_break,
	       m_alignment, m_max_lines)

public:
	UILabel();
	~UILabel() override;

	const std::string& text() const { return m_text; }
	void set_text(std::string text);         // an equal one changes nothing
	void set_style(const std::string& name); // with its colours
	const std::string& style() const { return m_style; }
	void set_font_size(float size); // 0 takes that of the style
	const Color& effect_color() const { return m_effect_color; }
	void set_effect_color(const Color& color); // of its outline or shadow
	// Of the text in its box: 0 left or at the bottom, 1 right or at the top.
	void set_alignment(Vec2 alignment);
	// With it [RRGGBB] colours what follows and [-] ends that; without it whatever stands in brackets is cut
	// out.
	bool supports_encoding() const { return m_supports_encoding; }
	void set_supports_encoding(bool supports);
	void set_line_break(UILabel* companion) { m_line_break = companion; } // gets the second half of each text

	void set_visible_letters(int count); // the first ones; -1 shows all
	int letter_count() const;
	const TextLayout& layout() const; // of the text as it stands now

	// One routine that counts the label up; a new one takes its place.
	void start_incrementing(Routine routine) { m_coroutine_increment.start(this, std::move(routine)); }
	void stop_incrementing() { m_coroutine_increment.stop(); }
	bool IsIncrementing() const { return bool(m_coroutine_increment); }

	bool can_be_narrower() const override { return width_from() == SizeFrom::Content; }
	bool is_drawn() const override { return !m_text.empty(); }
	void paint(DrawList& list, const Place& place, float alpha) override;

protected:
	void on_wake() override;
	Vec2 content_size(Vec2 limit) const override;

private:
	friend struct UIElements;
	const TextLayout& lay_out(const TextOptions& options) const;
	TextOptions options() const;
	void take_text(std::string text);
	void text_changed();
	void on_language_changed();

	std::string m_text, m_key, m_style = "body";
	float m_font_size = 0;
	Color m_effect_color{0, 0, 0, 0};
	bool m_supports_encoding = true;
	Ref<UILabel> m_line_break;
	Vec2 m_alignment{0.5f, 0.5f};
	int32_t m_max_lines = 0;
	int m_visible_letters = -1;
	RoutineSlot m_coroutine_increment;
	mutable float m_natural_width = 0; // on one line
	struct Layout;
	mutable std::unique_ptr<Layout> m_layout; // none while it is out of date
};

} // namespace engine
