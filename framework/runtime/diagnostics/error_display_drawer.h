// Shows the error display's messages on the lower part of the screen, with buttons to go through them.
#pragma once

#include "engine/core/component.h"
#include "engine/core/log.h"
#include "framework/runtime/diagnostics/immediate_gui_helper.h"

#include <string>

namespace hadrix {

// Only on debug builds. What it covers is blocked for the game's own touches.
class ErrorDisplayDrawer : public engine::Component {
	COMPONENT(ErrorDisplayDrawer, engine::Component)
	static constexpr float BANNER_WIDTH = 512, BANNER_HEIGHT = 80; // an advertisement's proportions
	static constexpr float FONT_SIZE_PER_PIXEL = 0.019f;

	static inline bool IsSystemHidden = false;
	static inline bool (*s_is_banner_at_bottom)() =
	    nullptr; // set by the advertisements; the strip makes room

	void set_current_display(const std::string& message, engine::LogKind log_type); // empty: nothing to show

protected:
	void on_late_frame(float delta) override;

private:
	using Rect = engine::Rect;
	void load_color_options();
	void calculate_current_text_rect();
	void draw_strip();
	void draw_paging(Rect row);
	void draw_text(float bottom);
	bool control(const char* key, const Rect& area, const std::string& label, bool is_enabled);
	void block(const char* key, const Rect& area);
	bool is_dismissable() const;

	ImmediateGuiHelper m_gui;
	engine::Vec2 m_screen; // in pixels, as everything here was measured for
	engine::Color m_error_background_color{1, 0, 0, 0.78f}, m_warning_background_color{1, 0.686f, 0, 0.78f};
	engine::Color m_base_button_color{0, 0, 0, 0.65f}, m_disabled_button_color{0.25f, 0.25f, 0.25f, 0.78f};
	engine::LogKind m_error_log_type = engine::LogKind::Message;
	std::string m_current_text;
	engine::TextLayout m_text;
	engine::Vec2 m_text_size;
	float m_scrollbar_size = 0, m_scrollview_current_position = 0;
	float m_button_buffer = 5; // between buttons
	bool m_has_colors = false, m_minimized = false;
	bool m_text_changed = false;
	bool m_display_changed = true,
	     m_is_blocking = false; // in the next frame and in this one: says what it covers
};

} // namespace hadrix
