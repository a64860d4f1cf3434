// A virtualized list: shows many entries with a few recycled rows.
#pragma once

#include "engine/core/function.h"
#include "game/base/validation_behavior.h"
#include "game/ui/lists/widget_scrollable.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class UIGrid;
class UIPanel;
class UIScrollView;
} // namespace engine

namespace game {

class UIBase;

// The rows are in the grid of a scroll view. A row that scrolls out at one end is moved to the other end and
// populated with the next entry. Scrolling to an entry takes several frames.
//
// A packed list has a row for every entry and begins at the top. Each row takes only its own Height(), and
// m_y_max_offset is added to the height of all of them.
class ScrollViewLayout : public ValidationBehavior {
	COMPONENT(ScrollViewLayout, ValidationBehavior)
	FIELDS(m_grid, m_panel, m_scroll_view, m_center, m_spring_power, m_scroll_speed, m_scroll_dy_min,
	       m_scroll_dy_max, m_y_min_offset, m_y_max_offset, m_center_on_stop_moving, m_is_aspect_ratio,
	       m_is_packed)

	using Entry = WidgetScrollable::Entry;
	using Entries = std::vector<Entry>;
	using Widgets = std::vector<engine::Ref<WidgetScrollable>>;

	void setup(UIBase* owner, Entries data); // call once
	void rebuild(Entries data);
	void update_data(Entries data); // keeps the scroll position where possible
	void refresh();                 // refreshes every row

	const Entries& Data() const { return m_data; }
	const Widgets& Rows() const { return m_widgets; } // from the first entry shown to the last
	int32_t CellHeight() const { return m_cell_height; }
	int32_t get_index(const Entry& data) const; // -1 if not found
	WidgetScrollable* get_widget(const Entry& data) const;
	WidgetScrollable* get_widget(int32_t data_index) const; // null when no row shows that entry
	engine::UIPanel* Panel() const;
	engine::SceneObject* Center() const { return m_center.get(); }
	WidgetScrollable* ClosestWidget(); // the row nearest the center of the view
	Entry ClosestData();
	bool IsBusy() const;

	// ---- Scrolling. These return an empty handle if the move cannot start.
	engine::RoutineHandle scroll_to_data(const Entry& data, engine::SceneObject* target = nullptr);
	engine::RoutineHandle snap_to_data(const Entry& data); // jumps to the entry, then settles on it
	engine::RoutineHandle center_on_transform(engine::SceneObject* target, bool is_scrolling,
	                                          std::function<void()> callback = {});
	void toggle_additional_input(bool is_available); // enables or disables dragging
	void toggle_panel(bool is_enabled);
	void add_on_drag_started(std::function<void()> action, engine::AnyRef owner);
	void add_on_stopped_moving(std::function<void()> action, engine::AnyRef owner);

protected:
	void on_frame(float delta) override;
	void on_late_frame(float delta) override;

private:
	using Node = engine::Ref<engine::SceneObject>;
	void on_drag_started_listener();
	void on_stopped_moving_listener();
	void setup_widgets();
	void arrange_rows();
	void pack_rows();
	void update_min_max();
	void evaluate_positions();
	bool shift_widgets();
	void spring_to_limits();

	float y() const; // how far the list has been moved up
	float units_per_world() const;
	bool move(float units, bool is_evaluated = true); // returns false if clamped at an end of the list
	float distance_to_center(engine::SceneObject& target) const; // upward distance in world units
	bool can_move(const void* target) const;
	int32_t direction_to(int32_t from, int32_t to) const;
	WidgetScrollable* find_closest_widget() const;

	engine::Routine center_routine(Node target, bool is_scrolling, std::function<void()> callback);
	engine::Routine line_up_routine(Node target);
	engine::Routine scroll_routine(Entry data, Node target);
	engine::Routine snap_routine(Entry data);

	engine::Ref<engine::UIGrid> m_grid; // a negative cell height lays the list out upwards
	engine::Ref<engine::UIPanel> m_panel;
	engine::Ref<engine::UIScrollView> m_scroll_view;
	Node m_center;
	float m_spring_power = 0; // fraction of the overscroll that is taken back; 0 disables it
	float m_scroll_speed = 1;
	float m_scroll_dy_min = 0; // world units per sixtieth of a second
	float m_scroll_dy_max = 0; // world units per frame; 0 is no limit
	float m_y_min_offset = 0;
	float m_y_max_offset = 0;
	bool m_center_on_stop_moving = false;
	bool m_is_aspect_ratio = false;
	bool m_is_packed = false;

	engine::Ref<UIBase> m_owner;
	Entries m_data;
	Widgets m_widgets;
	std::string m_language; // in which the widgets were last populated
	int32_t m_cell_height = 0;
	float m_packed_height = 0;
	int32_t m_shift_index = 0; // index of the entry in the first row
	float m_limit = 0;         // scroll position at which that row became the first
	int32_t m_dirty_counter = 0;
	float m_y_min = 0;
	float m_y_max = 0;
	float m_rest_y = 0; // initial position given by the layout
	bool m_is_hidden_until_settled = false;
	engine::Ref<WidgetScrollable> m_closest_widget;
	engine::RoutineSlot m_coroutine_center;
	engine::RoutineSlot m_coroutine_line_up;
	engine::RoutineSlot m_coroutine_scroll;
	engine::RoutineSlot m_coroutine_snap;
};

} // namespace game
