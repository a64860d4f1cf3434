// The text widget.
#pragma once

#include "engine/ui/widget.h"

#include <memory>
#include <string>

namespace engine {

class TextLayout;
struct TextOptions;

// Setting a text activates the label's object; setting an empty text deactivates it. A label authored with a
// text key follows language changes until set_text() is called.
class UILabel : public UIWidget {
	COMPONENT(UILabel, UIWidget)
	FIELDS(m_text, m_key, m_style, m_font_size, m_effect_color, m_supports_encoding, m_line_break,
	       m_alignment, m_max_lines, m_equal_digits)

public:
	UILabel();
	~UILabel() override;

	const std::string& text() const { return m_text; }
	void set_text(std::string text);         // does nothing if the text is unchanged
	void set_style(const std::string& name); // also applies the style's colours
	const std::string& style() const { return m_style; }
	float font_size() const { return m_font_size; }
	void set_font_size(float size); // 0 uses the style's size
	const Color& effect_color() const { return m_effect_color; }
	void set_effect_color(const Color& color); // the outline or shadow colour
	// Aligns the text in the label's rectangle: 0 is left or bottom, 1 is right or top.
	void set_alignment(Vec2 alignment);
	void set_equal_digits(bool are_equal); // gives all digits one width, for numbers that count
	// If true, [RRGGBB] colours the following text and [-] ends the colour. If false, anything in square
	// brackets is removed.
	bool supports_encoding() const { return m_supports_encoding; }
	void set_supports_encoding(bool supports);
	// Removes everything in square brackets. For a player's text within a text that has codes.
	static std::string without_codes(std::string text);
	// From now on `companion` shows the second half of each text.
	void set_line_break(UILabel* companion) { m_line_break = companion; }

	// Requests the letters of all labels in an object that is built well before it can be seen.
	static void prefetch_letters(const SceneObject& object);
	int letter_count() const;
	const TextLayout& layout() const; // the layout of the current text

	// Starts a count-up animation, replacing any that is running. From then on all digits have one width.
	void start_incrementing(Routine routine);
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

	std::string m_text;
	std::string m_key;
	std::string m_style = "body";
	float m_font_size = 0;
	Color m_effect_color{0, 0, 0, 0};
	bool m_supports_encoding = true;
	Ref<UILabel> m_line_break;
	Vec2 m_alignment{0.5f, 0.5f};
	int32_t m_max_lines = 0;
	bool m_equal_digits = false;
	RoutineSlot m_coroutine_increment;
	mutable float m_natural_width = 0; // width of the text without wrapping
	struct Layout;
	mutable std::unique_ptr<Layout> m_layout; // cached; null when out of date
};

} // namespace engine
