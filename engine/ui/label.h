// Text.
#pragma once

#include "engine/ui/widget.h"

#include <memory>
#include <string>

namespace engine {

class TextLayout;
struct TextStyle;

// Its object is switched on while there is a text and off while there is none.
class UILabel : public UIWidget {
	COMPONENT(UILabel, UIWidget)
	FIELDS(m_text, m_style, m_font_size, m_effect_color, m_has_effect_color, m_supports_encoding,
	       m_line_break, m_alignment, m_max_lines, m_can_wrap, m_is_upper_case)

public:
	UILabel();
	~UILabel() override;

	const std::string& text() const { return m_text; }
	void set_text(std::string text); // equal texts change nothing; see m_line_break
	void set_style(std::string name);
	void set_font_size(float size);            // 0 takes that of the style
	void set_effect_color(const Color& color); // of its outline or shadow
	Color effect_color() const;
	void
	set_alignment(Vec2 alignment); // of the text in its box: 0 left or at the bottom, 1 right or at the top
	bool supports_encoding() const { return m_supports_encoding; }
	void set_supports_encoding(
	    bool supports); // [RRGGBB] and [-]; without it all that stands in brackets is cut out
	void set_line_break(UILabel* companion)
	{
		m_line_break = companion;
	} // takes the second half of each new text

	void set_visible_letters(int count); // the first ones; -1 shows all
	int letter_count();
	const TextLayout& layout(); // of the text as it is now

	// One routine that counts the label up; a new one takes its place.
	void start_incrementing(Routine routine);
	void stop_incrementing();
	bool IsIncrementing() const { return m_is_incrementing; }

	bool is_drawn() const override { return !m_text.empty(); }
	void paint(DrawList& list, const Place& place, float alpha) override;

protected:
	Vec2 content_size(Vec2 limit) override;
	void on_size_changed() override;

private:
	std::unique_ptr<TextLayout> lay_out(Vec2 box) const;
	void text_changed();

	std::string m_text, m_style = "body";
	float m_font_size = 0;
	Color m_effect_color;
	bool m_has_effect_color = false, m_supports_encoding = true, m_can_wrap = true, m_is_upper_case = false;
	Ref<UILabel> m_line_break;
	Vec2 m_alignment{0.5f, 0.5f};
	int32_t m_max_lines = 0;
	int m_visible_letters = -1;
	RoutineHandle m_coroutine_increment;
	bool m_is_incrementing = false;
	std::unique_ptr<TextLayout> m_layout; // none while it is out of date
};

} // namespace engine
