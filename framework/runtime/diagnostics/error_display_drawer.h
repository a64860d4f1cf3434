// Shows the error display's messages on the lower part of the screen, with buttons to go through them.
#pragma once

#include "engine/core/log.h"
#include "engine/objects/component.h"
#include "framework/runtime/diagnostics/immediate_gui_helper.h"

#include <string>

namespace hadrix {

// Draws only in debug builds. Touches on the area it covers do not reach the game.
class ErrorDisplayDrawer : public engine::Component {
	COMPONENT(ErrorDisplayDrawer, engine::Component)
	// Size of a banner ad, used for its aspect ratio.
	static constexpr float BANNER_WIDTH = 512;
	static constexpr float BANNER_HEIGHT = 80;
	static constexpr float FONT_SIZE_PER_PIXEL = 0.019f;

	static inline bool IsSystemHidden = false;
	// Returns whether a banner ad is at the bottom of the screen, so that the strip can leave room for it.
	// The ad system sets it.
	static inline bool (*s_is_banner_at_bottom)() = nullptr;

	// Sets the message to draw; an empty one hides the display.
	void set_current_display(const std::string& message, engine::LogKind log_type);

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
	engine::Vec2 m_screen; // screen size in pixels that the layout was computed for
	engine::Color m_error_background_color{1, 0, 0, 0.78f};
	engine::Color m_warning_background_color{1, 0.686f, 0, 0.78f};
	engine::Color m_base_button_color{0, 0, 0, 0.65f};
	engine::Color m_disabled_button_color{0.25f, 0.25f, 0.25f, 0.78f};
	engine::LogKind m_error_log_type = engine::LogKind::Message;
	std::string m_current_text;
	engine::TextLayout m_text;
	engine::Vec2 m_text_size;
	float m_scrollbar_size = 0;
	float m_scrollview_current_position = 0;
	float m_button_buffer = 5; // pixels between buttons
	bool m_has_colors = false;
	bool m_minimized = false;
	bool m_text_changed = false;
	bool m_display_changed = true; // the blocked touch areas need updating in the next frame
	bool m_is_blocking = false;    // the blocked touch areas are updated in this frame
};

} // namespace hadrix
