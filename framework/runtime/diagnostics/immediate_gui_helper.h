// Plain boxes, texts and buttons above everything else, for developers.
#pragma once

#include "engine/objects/living.h"
#include "engine/render/draw_list.h"
#include "engine/render/text_layout.h"
#include "engine/values/math.h"

#include <string>
#include <vector>

namespace engine {
class Screen;
class UIRoot;
} // namespace engine

namespace hadrix {

// Immediate mode: in every frame call begin(), then add the elements back to front. Coordinates are pixels
// from the top left corner of the screen.
class ImmediateGuiHelper : public engine::Living {
public:
	static engine::Vec2 screen_size();
	static engine::Rect convert_screen_coordinates_ul_to_ll(const engine::Rect& rect);

	void begin(float font_size);
	void box(const engine::Rect& area, const engine::Color& color);
	// Returns true if the button was clicked in this frame. A label too long for the button is wrapped and
	// shrunk.
	bool button(const engine::Rect& area, const std::string& label, const engine::Color& color,
	            bool is_enabled = true);
	// Lays out text wrapped to `width` pixels; a width of 0 disables wrapping.
	engine::TextLayout lay_out(const std::string& text, float width) const;
	static engine::Vec2 size_of(const engine::TextLayout& text); // in pixels
	// Shows text that scrolls by dragging or with the mouse wheel. Returns true if it was clicked.
	bool scroll_view(const engine::Rect& area, const engine::TextLayout& text, float scrollbar_size,
	                 float& scroll);

private:
	struct Item {
		engine::Rect area;
		engine::Color color;
		engine::TextLayout text;
	};
	struct ScrolledText {
		engine::Rect area; // bounds of the whole text; `clip` is the visible part
		engine::Rect clip;
		engine::TextLayout text;
	};
	engine::TextOptions text_options() const;
	void follow_ui_root(); // subscribes to the UI root, which triggers drawing
	void draw(engine::Screen& screen);
	void read_touch();
	bool is_clicked(const engine::Rect& area) const;
	static engine::Place place_of(const engine::Rect& area);

	engine::Ref<engine::UIRoot> m_ui_root;
	std::vector<Item> m_items;
	std::vector<ScrolledText> m_scrolled;
	engine::DrawList m_list;
	engine::DrawList m_scrolled_list;
	float m_font_size = 0;
	engine::Vec2 m_pressed_at;
	engine::Vec2 m_touched_at;
	engine::Vec2 m_moved; // since the previous frame
	bool m_is_pressed = false;
	bool m_is_dragged = false;
	bool m_is_clicked = false;
};

} // namespace hadrix
