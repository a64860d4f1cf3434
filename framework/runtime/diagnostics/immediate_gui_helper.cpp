/*
 * Collects boxes, labels and scrolled texts during a frame and draws them when the UI root raises
 * its draw event. begin() empties both lists and reads the touch before elements are added, so
 * button() and scroll_view() can answer at once. Layout and hit tests work in pixels from the top
 * left corner; sizes are divided by the view's scale for text options and drawing. Scrolled texts
 * have a draw list of their own because they are clipped.
 */
#include "framework/runtime/diagnostics/immediate_gui_helper.h"

#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/render/look.h"
#include "engine/render/screen.h"
#include "engine/render/view.h"
#include "engine/ui/root.h"

#include <algorithm>

namespace hadrix {

using engine::Color;
using engine::Rect;
using engine::Vec2;
using engine::View;

static const engine::TextStyle WHITE_TEXT;
static constexpr int ABOVE_EVERYTHING = 1'000'000;
static constexpr float DRAG_DISTANCE = 10, WHEEL_DISTANCE = 40; // pixels

Vec2 ImmediateGuiHelper::screen_size() { return View::main().window(); }

Rect ImmediateGuiHelper::convert_screen_coordinates_ul_to_ll(const Rect& rect)
{
	// The lower edge becomes the origin: on a screen 1000 high, y 900 with height 60 becomes 1000
	// - 960 = 40.
	return {rect.x, screen_size().y - (rect.y + rect.height), rect.width, rect.height};
}

void ImmediateGuiHelper::begin(float font_size)
{
	m_items.clear();
	m_scrolled.clear();
	m_font_size = font_size;
	follow_ui_root();
	read_touch();
}

void ImmediateGuiHelper::follow_ui_root()
{
	// Looks again in each frame until a root is found. The check also prevents a second
	// subscription, which would draw everything twice.
	if (m_ui_root) return;
	m_ui_root = engine::Loop::current().root().in_children<engine::UIRoot>();
	if (m_ui_root) m_ui_root->on_draw_panels_event.add<&ImmediateGuiHelper::draw>(this);
}

void ImmediateGuiHelper::read_touch()
{
	m_is_clicked = false;
	m_moved = {};
	const auto& touch = engine::Input::current().touch();
	if (!touch) return;
	const Vec2 point{touch->position.x, screen_size().y - touch->position.y};
	if (touch->phase == engine::TouchPhase::Began) {
		// Setting both points makes the first movement zero; otherwise it would be the jump from
		// where the last touch ended.
		m_pressed_at = m_touched_at = point;
		m_is_pressed = true;
		m_is_dragged = false;
	}
	m_moved = point - m_touched_at;
	m_touched_at = point;
	// Stays set until the next touch begins, so a finger that returns to its starting point still
	// counts as dragging.
	m_is_dragged |= (point - m_pressed_at).length() > DRAG_DISTANCE;
	// Has to be computed before the press is cleared below, since a click needs the press that
	// ends in this frame.
	m_is_clicked = m_is_pressed && touch->phase == engine::TouchPhase::Ended;
	if (touch->is_over()) m_is_pressed = false;
}

bool ImmediateGuiHelper::is_clicked(const Rect& area) const
{
	// Press and release must both lie inside, so sliding off a button cancels the click.
	return m_is_clicked && area.contains(m_pressed_at) && area.contains(m_touched_at);
}

void ImmediateGuiHelper::box(const Rect& area, const Color& color) { m_items.push_back({area, color, {}}); }

bool ImmediateGuiHelper::button(const Rect& area, const std::string& label, const Color& color,
                                bool is_enabled)
{
	engine::TextOptions options = text_options();
	options.width = area.width / View::main().scale();
	options.height = area.height / View::main().scale();
	m_items.push_back({area, color, {label, &WHITE_TEXT, options}});
	return is_enabled && is_clicked(area);
}

engine::TextLayout ImmediateGuiHelper::lay_out(const std::string& text, float width) const
{
	engine::TextOptions options = text_options();
	options.width = width / View::main().scale();
	options.anchor = {0, 0};
	// Long text keeps its size, as it is meant to be scrolled.
	options.can_shrink = false;
	return {text, &WHITE_TEXT, options};
}

engine::TextOptions ImmediateGuiHelper::text_options() const
{
	engine::TextOptions options;
	options.size = m_font_size / View::main().scale();
	options.has_codes = false;
	return options;
}

Vec2 ImmediateGuiHelper::size_of(const engine::TextLayout& text) { return text.box() * View::main().scale(); }

bool ImmediateGuiHelper::scroll_view(const Rect& area, const engine::TextLayout& text, float scrollbar_size,
                                     float& scroll)
{
	const Vec2 size = size_of(text);
	// The pixels that do not fit. If the text fits this is 0, and the clamp below holds the scroll
	// position at 0.
	const float hidden = std::max(size.y - area.height, 0.f);
	// Only the starting point must lie inside, so a drag goes on when the finger leaves the area.
	// Moving up gives a negative y and thus scrolls further down the text.
	if (m_is_pressed && m_is_dragged && area.contains(m_pressed_at)) scroll -= m_moved.y;
	if (area.contains(m_touched_at)) scroll -= engine::Input::current().wheel() * WHEEL_DISTANCE;
	scroll = std::clamp(scroll, 0.f, hidden);
	m_scrolled.push_back({{area.x, area.y - scroll, size.x, size.y}, area, text});
	if (hidden > 0) {
		const Rect bar{area.x + area.width - scrollbar_size, area.y, scrollbar_size, area.height};
		// The visible share sets both the length and the travel of the handle. With 300 of 1200
		// pixels visible it is 0.25: the handle is 75 high, and at the largest scroll of 900 it
		// starts at 225 and ends exactly at 300.
		const float part = area.height / size.y;
		box(bar, {});
		box({bar.x, bar.y + scroll * part, bar.width, bar.height * part}, {0.5f, 0.5f, 0.5f, 1});
	}
	// The end of a drag is not a click, or scrolling a text would also trigger the caller's click
	// action.
	return is_clicked(area) && !m_is_dragged;
}

engine::Place ImmediateGuiHelper::place_of(const Rect& area)
{
	const Rect screen = convert_screen_coordinates_ul_to_ll(area);
	return {View::main().to_units(screen.center())};
}

void ImmediateGuiHelper::draw(engine::Screen& screen)
{
	static const engine::Image s_box = [] {
		engine::Image box;
		box.is_shape = true;
		return box;
	}();
	if (m_items.empty()) return;
	const float scale = View::main().scale();
	m_list.begin(screen);
	m_list.queue = ABOVE_EVERYTHING;
	for (const Item& item : m_items) {
		const Vec2 size{item.area.width / scale, item.area.height / scale};
		m_list.image(&s_box, place_of(item.area), size, item.color);
		m_list.text(item.text, place_of(item.area));
	}
	screen.draw(m_list);

	m_scrolled_list.begin(screen);
	// One step higher, so that the texts lie over the boxes added as their background.
	m_scrolled_list.queue = ABOVE_EVERYTHING + 1;
	m_scrolled_list.is_clipped = true;
	for (const ScrolledText& scrolled : m_scrolled) {
		const Vec2 middle = place_of(scrolled.clip).position;
		const Vec2 size{scrolled.clip.width / scale, scrolled.clip.height / scale};
		// A place is the center of its area but the clip starts at a corner, so half the size is
		// subtracted: center 0, 0 with size 400 by 100 starts at -200, -50.
		m_scrolled_list.clip = {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
		m_scrolled_list.text(scrolled.text, place_of(scrolled.area));
	}
	screen.draw(m_scrolled_list);
}

} // namespace hadrix
