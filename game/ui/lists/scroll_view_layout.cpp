/*
 * Shows a long list with a small set of row widgets that are recycled while it scrolls. setup()
 * connects the layout once; rebuild() and update_data() then supply entries. Scrolling by code
 * goes through move(), which keeps to the limits and lets rows that have left the view change to
 * the other end. A counter of still frames tells when the list has settled, and movement sets it
 * again so that on_frame() resumes its work. The routines that center, scroll and snap build on
 * move(), and a new request or a drag first calls stop_routines().
 */
#include "game/ui/lists/scroll_view_layout.h"

#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "engine/render/view.h"
#include "engine/system/languages.h"
#include "engine/ui/layout/grid.h"
#include "engine/ui/panel.h"
#include "engine/ui/touch/scroll_view.h"
#include "game/ui/base/ui_base.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::next_frame;

static constexpr float DEAD_ZONE = 1;      // units
static constexpr float THRESHOLD = 0.001f; // centering tolerance in world units
static constexpr int32_t DIRTY_COUNT = 3;  // frames without movement until the list has settled

engine::SceneObject& WidgetScrollable::ScrollTarget() const
{
	return m_scroll_target ? *m_scroll_target : m_center ? *m_center : object();
}

// ---- The entries and their rows

void ScrollViewLayout::setup(UIBase* owner, Entries data)
{
	// A second call ends here, so the listeners are added only once. If a part is missing, m_owner
	// stays null and marks the layout as not set up.
	if (m_owner || !m_grid || !m_scroll_view || !m_panel) return;
	m_owner = owner;
	m_data = std::move(data);
	m_rest_y = m_panel->place().y;
	// A list whose parent is inactive at this point stays hidden until on_frame() finds it
	// settled.
	m_is_hidden_until_settled = !m_scroll_view->object().parent()->active_self();
	m_cell_height = int32_t(std::abs(m_grid->cell_height()));
	m_scroll_view->on_drag_started().add([this] { on_drag_started_listener(); }, this);
	m_scroll_view->on_stopped_moving().add([this] { on_stopped_moving_listener(); }, this);
	setup_widgets();
}

void ScrollViewLayout::rebuild(Entries data)
{
	// The scroll view has moved the empty list against its edge. The entries need the list's margin.
	if (m_owner && m_data.empty()) move(-y());
	m_data = std::move(data);
	// Stored before refresh(), which would otherwise take the language for a new one and populate
	// the rows a second time.
	m_language = engine::Texts::language();
	setup_widgets();
	refresh(); // The rows' own refresh comes a frame later, and they may have the texts of their last use.
}

void ScrollViewLayout::setup_widgets()
{
	if (!m_owner) return;
	// The rows are laid out from the rest position with the first entries. The move() at the end
	// returns to the old scroll position, within the new limits, and recycles rows on the way.
	const float previous_y = y();
	m_dirty_counter = DIRTY_COUNT;
	m_widgets.clear();
	for (const auto& child : m_grid->object().children())
		if (const engine::Ref<WidgetScrollable> widget = child->get<WidgetScrollable>())
			m_widgets.push_back(widget);
	// Entries are handed out by position and shift_widgets() takes the front or back row, so
	// m_widgets has to stand in the order of the rows.
	std::ranges::stable_sort(m_widgets, [](const auto& a, const auto& b) {
		return engine::compare_names(a->object().name, b->object().name) < 0;
	});
	// Rows hidden in an earlier use must be active again for the grid to give them a place.
	for (const auto& widget : m_widgets) widget->object().set_active(true);

	m_scroll_view->object().set_position({m_scroll_view->object().position().x, m_rest_y, 0});
	m_panel->set_clip_offset({m_panel->clip_offset().x, 0});
	m_limit = 0;
	m_shift_index = 0;
	arrange_rows();
	for (size_t i = 0; i < m_widgets.size(); ++i) {
		// With 8 rows and 5 entries, the last three rows are populated with null.
		m_widgets[i]->populate(i < m_data.size() ? m_data[i] : nullptr);
		m_widgets[i]->object().set_scale({1, 1, 1});
	}
	// The packed height has to be known before the limits are computed from it.
	if (m_is_packed) pack_rows();
	update_min_max();
	move(previous_y);
}

// Moves each row from its cell up against the row before it.
void ScrollViewLayout::pack_rows()
{
	// With cells of 100 and rows 60 and 80 high, the second row moves up by 40 and the third by
	// 60.
	m_packed_height = 0;
	float cells = 0;
	for (const auto& widget : m_widgets) {
		engine::SceneObject& row = widget->object();
		row.set_position(row.position() + engine::Vec3{0, cells - m_packed_height, 0});
		m_packed_height += widget->Height();
		cells += float(m_cell_height);
	}
}

// Lets the grid place all rows once. The grid then keeps its size, because a grid that shrank when rows hide
// would move the remaining ones.
void ScrollViewLayout::arrange_rows()
{
	m_grid->set_loose(false);
	if (const auto box = m_grid->object().get<engine::UIWidget>()) {
		using enum engine::UIWidget::SizeFrom;
		box->update_anchors();
		box->set_size_from(box->width_from() == Content ? Itself : box->width_from(),
		                   box->height_from() == Content ? Itself : box->height_from());
	}
	m_grid->Reposition();
	m_grid->set_loose(true);
}

void ScrollViewLayout::update_data(Entries data)
{
	if (m_widgets.empty()) return;
	// Recycling needs an entry for each row, and packed rows depend on the heights of their
	// contents, so these cases start over.
	if (m_is_packed || m_data.empty() || data.size() < m_widgets.size()) return rebuild(std::move(data));
	// With 8 rows, a shift of 5 and 10 new entries, 3 are missing. The shift drops to 2 and the
	// rows show entries 2 to 9, so the indices used below stay in range.
	const int32_t missing = int32_t(m_widgets.size()) + m_shift_index - int32_t(data.size());
	if (missing > 0) { // the list has become so short that its rows move back
		// The rows move by this length against the list, and the list moves by it the other way,
		// so the picture stays still unless a limit intervenes.
		const float way = float(missing * m_cell_height) * (m_grid->cell_height() < 0 ? 1 : -1);
		m_shift_index -= missing;
		m_limit += way;
		for (const auto& widget : m_widgets)
			widget->object().set_position(widget->object().position() - engine::Vec3{0, way, 0});
		// m_data still holds the old entries while m_shift_index already fits the new ones, so
		// recycling has to wait.
		move(way, /*is_evaluated=*/false);
	}
	m_data = std::move(data);
	update_min_max();
	for (size_t i = 0; i < m_widgets.size(); ++i) m_widgets[i]->populate(m_data[size_t(m_shift_index) + i]);
	// A move by nothing still applies the new limits and recycles rows where needed.
	move(0);
}

void ScrollViewLayout::refresh()
{
	// Widgets write their names when they are populated, so a new language needs more than a refresh.
	if (std::exchange(m_language, engine::Texts::language()) != engine::Texts::language())
		for (const auto& widget : m_widgets)
			if (const Entry data = widget && widget->object().active_self() ? widget->Data() : nullptr)
				widget->populate(data);
	for (const auto& widget : m_widgets)
		if (widget) widget->refresh();
}

int32_t ScrollViewLayout::get_index(const Entry& data) const
{
	const auto at = std::ranges::find(m_data, data);
	// A null entry gives -1, even if the list contains one.
	return data && at != m_data.end() ? int32_t(at - m_data.begin()) : -1;
}

WidgetScrollable* ScrollViewLayout::get_widget(const Entry& data) const
{
	// Only entries that currently have a row are found, so null is a normal answer for one that is
	// scrolled away.
	for (const auto& widget : m_widgets)
		if (data && widget && widget->Data() == data) return widget.get();
	return nullptr;
}

WidgetScrollable* ScrollViewLayout::get_widget(int32_t data_index) const
{
	return data_index >= 0 && size_t(data_index) < m_data.size() ? get_widget(m_data[size_t(data_index)])
	                                                             : nullptr;
}

engine::UIPanel* ScrollViewLayout::Panel() const { return m_panel.get(); }

// ---- Scroll position

float ScrollViewLayout::y() const { return m_scroll_view->object().position().y - m_rest_y; }

// Turns world distances, such as those of distance_to_center(), into the local units that move()
// takes: a parent scale of 0.01 gives 100.
float ScrollViewLayout::units_per_world() const
{
	const float scale = m_scroll_view->object().parent()->world().scale.y;
	return scale != 0 ? 1 / scale : 1;
}

void ScrollViewLayout::update_min_max()
{
	if (m_data.empty() || m_widgets.empty()) return;
	const float scale = m_is_aspect_ratio ? engine::View::WIDTH / engine::View::HEIGHT : 1;
	// The lower bound for packed lists keeps the range from turning negative when the rows are
	// shorter than a negative offset takes away.
	const float length = m_is_packed ? std::max(m_packed_height, -m_y_max_offset * scale)
	                                 : float(m_cell_height) * float(m_data.size() - 1);
	const bool begins_at_top = m_scroll_view->content_pivot() == engine::UIScrollView::Pivot::Top;
	// With offsets of 0, ten entries of 100 give a range from 0 to 900 if the list begins at the
	// top, otherwise from -900 to 0.
	m_y_min = m_y_min_offset * scale - (begins_at_top ? 0 : length);
	m_y_max = m_y_max_offset * scale + (begins_at_top ? length : 0);
	// The scroll view clamps its own position, while the limits count from the rest position.
	m_scroll_view->set_y_clamp(m_rest_y + m_y_min, m_rest_y + m_y_max);
}

bool ScrollViewLayout::move(float units, bool is_evaluated)
{
	m_dirty_counter = DIRTY_COUNT;
	// At 880 with a maximum of 900, a move by 50 stops at 900 and returns false. Loops that call
	// move() use this to end at the edge.
	const float wanted = y() + units, allowed = std::max(m_y_min, std::min(wanted, m_y_max));
	const engine::Vec3 way{0, allowed - y(), 0};
	m_scroll_view->object().set_position(m_scroll_view->object().position() + way);
	// The clipping moves against the list by the same length, so the visible window stays in place
	// while the rows slide through it.
	m_panel->set_clip_offset(m_panel->clip_offset() - way.xy());
	if (is_evaluated) evaluate_positions();
	return allowed == wanted;
}

void ScrollViewLayout::evaluate_positions()
{
	if (m_data.empty()) return;
	// A long move may need many rows recycled, one in each pass. The number of entries bounds the
	// passes.
	for (size_t shifts = 0; shifts < m_data.size() && shift_widgets(); ++shifts) {}
}

// Recycles one row that has left the view to the other end. Returns false if no row needs to move.
bool ScrollViewLayout::shift_widgets()
{
	const float cell = float(m_cell_height), sign = m_grid->cell_height() < 0 ? -1 : 1;
	// The distance scrolled towards later entries since the place that m_limit marks, whichever
	// way the grid runs.
	const float way = sign * (y() - m_limit);
	const bool is_view_large = m_panel->height() >= cell;
	const int32_t count = int32_t(m_widgets.size());
	const bool has_more = m_shift_index + count < int32_t(m_data.size());
	// With a cell of 100 and a view at least that high, the front row changes ends beyond 101.
	// m_limit then takes 100 off the distance and leaves more than 1, while the way back needs 1
	// or less, so the row does not flip to and fro.
	const bool is_forward = way > (is_view_large ? cell + DEAD_ZONE : cell * 1.5f) && has_more;
	const bool is_back = way <= (is_view_large ? 0 : cell * 0.5f) + DEAD_ZONE && m_shift_index > 0;
	if (count == 0 || !(is_forward || is_back)) return false;

	const float direction = is_forward ? -sign : sign;
	const engine::Ref<WidgetScrollable> moved = is_forward ? m_widgets.front() : m_widgets.back();
	if (!moved) return false;
	m_shift_index += is_forward ? 1 : -1;
	m_limit -= direction * cell;
	// The row jumps over all the others: with 8 rows of 100 it moves by 800.
	moved->object().set_position(moved->object().position() +
	                             engine::Vec3{0, cell * float(count) * direction, 0});
	// The shift has already changed: going forward from 0 with 8 rows it is now 1, and the row
	// gets entry 8.
	moved->populate(m_data[size_t(is_forward ? m_shift_index + count - 1 : m_shift_index)]);
	// Keeps m_widgets in the order of the rows, so front() and back() are right for the next
	// shift.
	std::rotate(m_widgets.begin(), is_forward ? m_widgets.begin() + 1 : m_widgets.end() - 1, m_widgets.end());
	m_scroll_view->InvalidateBounds();
	m_dirty_counter = DIRTY_COUNT;
	return true;
}

void ScrollViewLayout::spring_to_limits()
{
	// While a snap runs, the spring would pull against it.
	if (m_spring_power == 0 || m_coroutine_snap) return;
	// Beyond the edge, each call asks for a share of the way back: 40 below zero with a power of
	// 0.25 asks for 10.
	const float beyond = y() < 0 ? -y() : std::abs(y()) > std::abs(m_y_max) ? m_y_max - y() : 0;
	// move() sets the counter again, so ever smaller steps would keep the list from settling.
	if (std::abs(beyond * m_spring_power) <= 0.1f) return;
	move(beyond * m_spring_power);
	// Leftover momentum would carry the list out again.
	m_scroll_view->set_momentum({});
}

// ---- Frame updates and dragging

void ScrollViewLayout::on_frame(float)
{
	if (!m_owner || !m_scroll_view) return;
	// The limits depend on the place that the layout has given to the list.
	if (std::exchange(m_rest_y, m_panel->place().y) != m_panel->place().y) update_min_max();
	// A settled list costs nothing more until something sets the counter again.
	if (m_dirty_counter < 1) return;
	if (m_is_hidden_until_settled && --m_dirty_counter == 0) {
		m_is_hidden_until_settled = false;
		m_scroll_view->object().parent()->set_active(true);
		// The rows have only just become visible, so the wait for stillness starts over.
		m_dirty_counter = DIRTY_COUNT;
	}
	evaluate_positions();
	spring_to_limits();
	// Gliding holds the countdown without restarting it.
	if (m_scroll_view->is_moving() || m_scroll_view->momentum().length() > m_scroll_view->momentum_cut_off())
		return;
	// At rest the closest row can no longer change by scrolling, so it is kept for
	// ClosestWidget().
	if (--m_dirty_counter == 0) m_closest_widget = find_closest_widget();
}

// The scroll view may glide after on_frame(); the rows have to follow before the frame is drawn.
void ScrollViewLayout::on_late_frame(float)
{
	if (m_owner && m_scroll_view && m_scroll_view->is_moving()) evaluate_positions();
}

void ScrollViewLayout::on_drag_started_listener()
{
	stop_routines();
	m_dirty_counter = DIRTY_COUNT;
}

void ScrollViewLayout::on_stopped_moving_listener()
{
	m_dirty_counter = DIRTY_COUNT;
	evaluate_positions();
	spring_to_limits();
	// The counter was set above, so ClosestWidget() searches anew instead of returning the row of
	// the last rest.
	if (WidgetScrollable* const closest = m_center_on_stop_moving ? ClosestWidget() : nullptr)
		center_on_transform(&closest->object(), /*is_scrolling=*/true);
}

void ScrollViewLayout::toggle_additional_input(bool is_available)
{
	if (m_scroll_view) m_scroll_view->set_enabled(is_available);
}

void ScrollViewLayout::toggle_panel(bool is_enabled)
{
	if (m_panel) m_panel->set_enabled(is_enabled);
}

void ScrollViewLayout::add_on_drag_started(std::function<void()> action, engine::AnyRef owner)
{
	if (m_scroll_view) m_scroll_view->on_drag_started().add(std::move(action), owner);
}

void ScrollViewLayout::add_on_stopped_moving(std::function<void()> action, engine::AnyRef owner)
{
	if (m_scroll_view) m_scroll_view->on_stopped_moving().add(std::move(action), owner);
}

// ---- The row in the middle

float ScrollViewLayout::distance_to_center(engine::SceneObject& target) const
{
	// Positive if the target is below the center, which is also the direction the list has to
	// move. Callers make sure that m_center is set.
	return m_center->world_position().y - target.world_position().y;
}

WidgetScrollable* ScrollViewLayout::find_closest_widget() const
{
	WidgetScrollable* closest = nullptr;
	float shortest = 0;
	for (const auto& widget : m_widgets) {
		if (!m_center || !widget || !widget->object().active_in_hierarchy()) continue;
		const float way = std::abs(distance_to_center(widget->ScrollTarget()));
		// At equal distance the later row wins.
		if (closest && way > shortest) continue;
		closest = widget.get();
		shortest = way;
	}
	return closest;
}

WidgetScrollable* ScrollViewLayout::ClosestWidget()
{
	if (m_dirty_counter > 0 || !m_closest_widget) m_closest_widget = find_closest_widget();
	return m_closest_widget.get();
}

ScrollViewLayout::Entry ScrollViewLayout::ClosestData()
{
	const WidgetScrollable* const closest = ClosestWidget();
	return closest ? closest->Data() : nullptr;
}

// ---- Programmatic scrolling

bool ScrollViewLayout::IsBusy() const
{
	// A list that is still settling counts as busy, even without a routine.
	return m_dirty_counter > 0 || m_coroutine_center || m_coroutine_line_up || m_coroutine_scroll ||
	       m_coroutine_snap;
}

bool ScrollViewLayout::can_move(const void* target) const
{
	return target && !m_data.empty() && m_center && m_scroll_view &&
	       m_scroll_view->object().active_in_hierarchy();
}

engine::RoutineHandle ScrollViewLayout::center_on_transform(engine::SceneObject* target, bool is_scrolling,
                                                            std::function<void()> callback)
{
	stop_routines();
	// If the list cannot move, no routine starts and the callback is not called.
	if (can_move(target))
		m_coroutine_center.start(this, center_routine(target, is_scrolling, std::move(callback)));
	return m_coroutine_center;
}

engine::RoutineHandle ScrollViewLayout::scroll_to_data(const Entry& data, engine::SceneObject* target)
{
	stop_routines();
	// Packed rows differ in height, so steps by cell do not fit them. A row that already shows the
	// entry is centered directly.
	if (const WidgetScrollable* const row = m_is_packed ? get_widget(data) : nullptr)
		return center_on_transform(target ? target : &row->ScrollTarget(), /*is_scrolling=*/true);
	if (can_move(data.get())) m_coroutine_scroll.start(this, scroll_routine(data, target));
	return m_coroutine_scroll;
}

engine::RoutineHandle ScrollViewLayout::snap_to_data(const Entry& data)
{
	stop_routines();
	if (can_move(data.get())) m_coroutine_snap.start(this, snap_routine(data));
	return m_coroutine_snap;
}

engine::Routine ScrollViewLayout::center_routine(Node target, bool is_scrolling,
                                                 std::function<void()> callback)
{
	if (m_scroll_speed <= 0) m_scroll_speed = 1;
	// The side is remembered so that the loops can tell when a step has passed the center.
	const bool is_above = distance_to_center(*target) < 0;
	while (is_scrolling && target) {
		const float way = distance_to_center(*target);
		if (std::abs(way) <= THRESHOLD || (way < 0) != is_above) break;
		// The step is a share of the remaining way, so the list slows down as it arrives: a speed
		// of 5 at 0.02 seconds a frame covers a tenth of it.
		const float step = engine::Loop::current().time().delta * m_scroll_speed * way * units_per_world();
		const float before = y();
		if (!move(step) || (step != 0 && y() == before)) break; // at the end, or too small a step for a float
		co_await next_frame;
	}
	m_coroutine_line_up.start(this, line_up_routine(target));
	co_await engine::RoutineHandle(m_coroutine_line_up);
	if (callback) callback();
}

// Closes the remaining distance to the center in steps of one unit, 600 a second.
engine::Routine ScrollViewLayout::line_up_routine(Node target)
{
	co_await next_frame;
	if (!target || !m_center) co_return;
	constexpr float SPEED = 600; // units per second
	const bool is_above = distance_to_center(*target) < 0;
	float due = 1; // units to move in this frame
	// The number of steps limits this to the height of one cell.
	for (int32_t step = 0; step < m_cell_height && target; ++step) {
		const float way = distance_to_center(*target);
		if (std::abs(way) <= THRESHOLD || (way < 0) != is_above || !move(way < 0 ? -1 : 1)) break;
		--due;
		// At 50 frames a second, 12 steps fall due in each frame. At 1200, half a step does, so
		// one is taken every second frame.
		while (due < 1) {
			co_await next_frame;
			due += SPEED * engine::Loop::current().time().delta;
		}
	}
}

// Returns the direction, 1 for up or -1 for down, in which the list moves to bring the entry `to` to the
// middle.
int32_t ScrollViewLayout::direction_to(int32_t from, int32_t to) const
{
	const bool begins_at_top = m_scroll_view->content_pivot() == engine::UIScrollView::Pivot::Top;
	// In a list that begins at the top, going from entry 2 to 7 gives 1 and going back gives -1.
	return (to > from) == begins_at_top ? 1 : -1;
}

engine::Routine ScrollViewLayout::scroll_routine(Entry data, Node target)
{
	const int32_t index = get_index(data), closest_index = get_index(ClosestData());
	if (index < 0 || closest_index < 0) co_return;
	const float direction = float(direction_to(closest_index, index));
	if (m_scroll_speed <= 0) m_scroll_speed = 1;
	// With a cell height of zero the steps would be zero too, and the loop would not end.
	while (ClosestData() != data && m_cell_height > 0) {
		const float delta = engine::Loop::current().time().delta;
		float step = m_scroll_speed * delta;
		if (m_scroll_dy_max > 0) step = std::min(step, m_scroll_dy_max);
		// The minimum is given per frame at 60 frames a second: 0.01 becomes 0.02 at 30. Applied
		// last, it wins over the maximum.
		step = std::max(step, m_scroll_dy_min * 60 * delta) * units_per_world();
		if (!move(std::min(step, float(m_cell_height)) * direction))
			break; // a longer step could pass the entry
		co_await next_frame;
	}
	WidgetScrollable* const closest = ClosestWidget();
	// Without a target, the row that ended up closest is centered.
	if (!target && closest) target = &closest->object();
	if (!target) co_return;
	m_coroutine_center.start(this, center_routine(target, /*is_scrolling=*/true, {}));
	// Waiting here keeps the scroll routine running until the centering is done.
	co_await engine::RoutineHandle(m_coroutine_center);
}

engine::Routine ScrollViewLayout::snap_routine(Entry data)
{
	const int32_t index = get_index(data);
	if (index < 0 || !ClosestData()) co_return;
	if (const WidgetScrollable* const row = m_is_packed ? get_widget(data) : nullptr) {
		// The row is already there, so one move by its full distance is enough.
		move(distance_to_center(row->ScrollTarget()) * units_per_world());
		co_return;
	}
	// Each step moves one row, so the number of entries bounds the loop.
	for (size_t step = 0; step <= m_data.size() && ClosestData() != data; ++step)
		if (!move(float(direction_to(get_index(ClosestData()), index) * m_cell_height))) break;
	// Whole rows rarely end exactly at the center, so the rest is closed in small steps.
	if (WidgetScrollable* const closest = ClosestWidget()) {
		m_coroutine_line_up.start(this, line_up_routine(&closest->ScrollTarget()));
		co_await engine::RoutineHandle(m_coroutine_line_up);
	}
}

} // namespace game
