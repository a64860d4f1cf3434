// Plain boxes, texts and buttons above everything else, for developers.
#pragma once

#include "engine/core/living.h"
#include "engine/core/math.h"
#include "engine/render/draw_list.h"
#include "engine/render/text_layout.h"

#include <string>
#include <vector>

namespace engine {
class Screen;
class UIRoot;
} // namespace engine

namespace hadrix {

// Everything is said anew in each frame: begin(), then what is there, the lowest first. Places are pixels
// from the upper left corner of the screen.
class ImmediateGuiHelper : public engine::Living {
public:
	static engine::Vec2 screen_size();
	static engine::Rect convert_screen_coordinates_ul_to_ll(const engine::Rect& rect);

	void begin(float font_size);
	void box(const engine::Rect& area, const engine::Color& color);
	// True when it was clicked in this frame.
	bool button(const engine::Rect& area, const std::string& label, const engine::Color& color,
	            bool is_enabled = true);
	// Without a width it never wraps.
	engine::TextLayout lay_out(const std::string& text, float width) const;
	static engine::Vec2 size_of(const engine::TextLayout& text); // in pixels
	// A part of a text that the finger and the wheel move. True when it was clicked.
	bool scroll_view(const engine::Rect& area, const engine::TextLayout& text, float scrollbar_size,
	                 float& scroll);

private:
	struct Item {
		engine::Rect area;
		engine::Color color;
		engine::TextLayout text;
	};
	struct ScrolledText {
		engine::Rect area; // all of it; the part that is seen is the clip
		engine::Rect clip;
		engine::TextLayout text;
	};
	void follow_ui_root(); // which says when to draw
	void draw(engine::Screen& screen);
	void read_touch();
	bool is_clicked(const engine::Rect& area) const;
	static engine::Place place_of(const engine::Rect& area);

	engine::Ref<engine::UIRoot> m_ui_root;
	std::vector<Item> m_items;
	std::vector<ScrolledText> m_scrolled;
	engine::DrawList m_list, m_scrolled_list;
	float m_font_size = 0;
	engine::Vec2 m_pressed_at, m_touched_at, m_moved; // m_moved since the frame before
	bool m_is_pressed = false, m_is_dragged = false, m_is_clicked = false;
};

} // namespace hadrix
