/*
 * Draws the current message as a strip along the bottom of the screen, with a row of buttons on
 * top, and reports the covered areas to InputManager. set_current_display() only stores the
 * message and raises flags; the work is done in on_late_frame(), which rebuilds the element list
 * of m_gui from scratch and lays the text out again only after the message or the screen size
 * changed. Clicks are found while the elements are added and go straight to ErrorDisplay. While
 * m_is_blocking is set, each element drawn registers its rectangle under its own key from KEYS.
 */
#include "framework/runtime/diagnostics/error_display_drawer.h"

#include "engine/render/look.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/error_display.h"
#include "framework/runtime/diagnostics/error_display_options.h"
#include "framework/runtime/scene/input_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace hadrix {

using engine::LogKind;

static constexpr const char* KEYS[] = {"ErrorDisplay.Previous", "ErrorDisplay.LockToggle",
                                       "ErrorDisplay.Next",     "ErrorDisplay.Dismiss",
                                       "ErrorDisplay.Minimize", "ErrorDisplay.Display"};
static constexpr const char* DISPLAY_KEY = KEYS[5];

void ErrorDisplayDrawer::set_current_display(const std::string& message, LogKind log_type)
{
	m_current_text = message;
	m_error_log_type = log_type;
	m_text_changed = m_display_changed = true;
	// A new message starts at its top, not at the offset the last one was scrolled to.
	m_scrollview_current_position = 0;
}

void ErrorDisplayDrawer::on_late_frame(float)
{
	const engine::Vec2 screen = ImmediateGuiHelper::screen_size();
	if (screen != m_screen) m_text_changed = m_display_changed = true;
	m_screen = screen;
	// begin() comes before the early returns, so a frame that draws nothing still clears the
	// elements of the last one. The font follows the longer side and so survives a rotation: 1920
	// by 1080 gives floor(1920 * 0.019) = 36 pixels.
	m_gui.begin(std::floor(std::max(screen.x, screen.y) * FONT_SIZE_PER_PIXEL));
	if (!DebugManager::IsDebugBuild() || IsSystemHidden) return;
	// Takes the flag and clears it, so areas are registered once per change and not in every
	// frame. As this follows the return above, a change made while the display is hidden stays
	// pending until it is shown.
	m_is_blocking = std::exchange(m_display_changed, false);
	if (!m_current_text.empty()) return draw_strip();
	if (m_is_blocking)
		for (const char* const key : KEYS) InputManager::Instance().remove_invalid_rect(key);
}

void ErrorDisplayDrawer::load_color_options()
{
	const ErrorDisplayOptions& options = ErrorDisplayOptions::Instance();
	const engine::Look& look = engine::Look::main();
	look.find_color(options.ButtonColor, m_base_button_color);
	look.find_color(options.ErrorBackgroundColor, m_error_background_color);
	look.find_color(options.WarningBackgroundColor, m_warning_background_color);
	// Shifts a channel by a quarter towards the middle, so the disabled color differs from dark
	// and light button colors alike: 0 becomes 0.25 and 1 becomes 0.75.
	const auto towards_middle = [](float part) { return part > 0.5f ? part - 0.25f : part + 0.25f; };
	m_disabled_button_color = {towards_middle(m_base_button_color.r), towards_middle(m_base_button_color.g),
	                           towards_middle(m_base_button_color.b), m_base_button_color.a};
}

// A short text takes the whole width, a long one leaves room for the scroll bar.
void ErrorDisplayDrawer::calculate_current_text_rect()
{
	const bool can_wrap = ErrorDisplayOptions::Instance().WordWrapEnabled;
	m_scrollbar_size = std::min(m_screen.x, m_screen.y) * 0.05f;
	// The first attempt assumes a scroll bar and wraps beside it. If the result stays below a
	// third of the screen height, the most the strip may take, no bar is needed and the text is
	// wrapped again to the full width. At 1080 by 1920 the bar is 54 pixels, the first width 1026
	// and the limit 640.
	m_text = m_gui.lay_out(m_current_text, can_wrap ? m_screen.x - m_scrollbar_size : 0);
	if (can_wrap && ImmediateGuiHelper::size_of(m_text).y < std::floor(m_screen.y / 3))
		m_text = m_gui.lay_out(m_current_text, m_screen.x);
	m_text_size = ImmediateGuiHelper::size_of(m_text);
}

void ErrorDisplayDrawer::draw_strip()
{
	// Colors are read once, for the first strip drawn; changing the options afterwards has no
	// effect here.
	if (!m_has_colors) load_color_options();
	m_has_colors = true;
	if (m_text_changed) calculate_current_text_rect();
	m_text_changed = false;

	const bool has_banner = s_is_banner_at_bottom && s_is_banner_at_bottom();
	// The banner is taken to span the screen, so its height follows from its aspect ratio: a width
	// of 1024 leaves 1024 * 80 / 512 = 160 pixels free.
	const float bottom = m_screen.y - (has_banner ? m_screen.x * BANNER_HEIGHT / BANNER_WIDTH : 0);
	const float text_height = std::min(std::floor(m_screen.y / 3), m_text_size.y);
	const float buffer = ErrorDisplayOptions::Instance().MinimizedPositionBufferPercent * m_screen.y;
	const float width = std::floor(m_screen.x / 9), height = std::floor(m_screen.y / 28);
	draw_paging({0, bottom - height - (m_minimized ? std::max(buffer, 0.f) : text_height), width, height});
	// draw_paging() may just have toggled m_minimized, so the text appears or vanishes in this
	// frame, while the row moves in the next.
	if (!m_minimized) draw_text(bottom);
}

void ErrorDisplayDrawer::draw_paging(Rect row)
{
	ErrorDisplay& display = ErrorDisplay::Instance();
	const int32_t count = display.NumMessages(), index = display.CurrentMessageIndex();
	const bool is_forced = display.ForcedDisplay();
	const float width = row.width;

	// The number on this button is how many messages come before the current one, which equals its
	// zero-based index.
	const bool has_previous = count > 1 && index != 0 && !is_forced;
	if (control(KEYS[0], row, (has_previous ? std::to_string(index) : "") + " <--", has_previous))
		display.cycle_displayed_text(-1);

	row.x = width + m_button_buffer;
	row.width = width * 1.5f;
	if (control(KEYS[1], row, display.IndexLocked ? "Locked" : "Unlocked", /*is_enabled=*/true))
		display.IndexLocked = !display.IndexLocked;

	row.width = width;
	row.x = m_screen.x - width;
	const bool has_next = count > 0 && (is_forced || index != count - 1);
	// With 5 messages and index 1, 3 are still ahead. During a forced display all of them count as
	// ahead.
	const int32_t later = is_forced ? count : count - 1 - index;
	if (control(KEYS[2], row, "--> " + (has_next ? std::to_string(later) : ""), has_next))
		display.cycle_displayed_text(1);

	// The optional buttons are placed leftwards from the last one, so minimize takes the free
	// place if dismissing all is not allowed.
	if (ErrorDisplayOptions::Instance().AllowDismissAll) {
		row.x -= width + m_button_buffer;
		if (control(KEYS[3], row, "X", is_dismissable())) display.dismiss_all();
	}
	if (ErrorDisplayOptions::Instance().AllowMinimize) {
		row.x -= width + m_button_buffer;
		if (!control(KEYS[4], row, "-", /*is_enabled=*/true)) return;
		m_minimized = !m_minimized;
		// The row moves when minimizing or restoring, so its areas must be registered again in the
		// next frame.
		m_display_changed = true;
		// draw_text() does not run while minimized, so the text's area has to be removed here or
		// it would stay registered.
		if (m_minimized) InputManager::Instance().remove_invalid_rect(DISPLAY_KEY);
	}
}

void ErrorDisplayDrawer::draw_text(float bottom)
{
	const float height = std::min(std::floor(m_screen.y / 3), m_text_size.y);
	const float width =
	    ErrorDisplayOptions::Instance().WordWrapEnabled ? m_screen.x : std::min(m_screen.x, m_text_size.x);
	const Rect area{0, bottom - height, width, height};
	const bool is_error = m_error_log_type == LogKind::Error || m_error_log_type == LogKind::Exception;
	m_gui.box(area, is_error ? m_error_background_color : m_warning_background_color);
	if (m_is_blocking) block(DISPLAY_KEY, area);
	if (m_gui.scroll_view(area, m_text, m_scrollbar_size, m_scrollview_current_position))
		ErrorDisplay::Instance().dismiss_current();
}

bool ErrorDisplayDrawer::control(const char* key, const Rect& area, const std::string& label, bool is_enabled)
{
	// The area of a disabled button is registered as well.
	if (m_is_blocking) block(key, area);
	return m_gui.button(area, label, is_enabled ? m_base_button_color : m_disabled_button_color, is_enabled);
}

void ErrorDisplayDrawer::block(const char* key, const Rect& area)
{
	InputManager::Instance().set_invalid_bounds(
	    key, ImmediateGuiHelper::convert_screen_coordinates_ul_to_ll(area));
}

bool ErrorDisplayDrawer::is_dismissable() const
{
	const ErrorDisplay& display = ErrorDisplay::Instance();
	// Kinds other than Warning follow the error setting.
	return m_error_log_type == LogKind::Warning ? display.WarningDismissable : display.ErrorDismissable;
}

} // namespace hadrix
