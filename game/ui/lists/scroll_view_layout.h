// Long lists that are shown with a few rows.
#pragma once

#include "engine/core/function.h"
#include "game/base/validation_behavior.h"
#include "game/ui/lists/widget_scrollable.h"

#include <memory>
#include <vector>

namespace engine {
class UIGrid;
class UIPanel;
class UIScrollView;
} // namespace engine

namespace game {

class UIBase;

// The rows stand in the grid of a scroll view. One that has left the view at one end is moved to the other
// and shows the entry that comes next there. The view can be moved from entry to entry, which takes a few
// frames.
class ScrollViewLayout : public ValidationBehavior {
	COMPONENT(ScrollViewLayout, ValidationBehavior)
	FIELDS(m_grid, m_panel, m_scroll_view, m_center, m_spring_power, m_scroll_speed, m_scroll_dy_min,
	       m_scroll_dy_max, m_y_min_offset, m_y_max_offset, m_center_on_stop_moving, m_is_aspect_ratio)

	using Entry = WidgetScrollable::Entry;
	using Entries = std::vector<Entry>;
	using Widgets = std::vector<engine::Ref<WidgetScrollable>>;

	void setup(UIBase* owner, Entries data); // once
	void rebuild(Entries data);
	void update_data(Entries data); // stays where it is, as far as possible
	void refresh();                 // each row

	const Entries& Data() const { return m_data; }
	const Widgets& Rows() const { return m_widgets; } // from the first entry shown to the last
	int32_t CellHeight() const { return m_cell_height; }
	int32_t get_index(const Entry& data) const; // -1: absent
	WidgetScrollable* get_widget(const Entry& data) const;
	WidgetScrollable* get_widget(int32_t data_index) const; // null when no row shows that entry
	engine::UIPanel* Panel() const;
	engine::SceneObject* Center() const { return m_center.get(); }
	WidgetScrollable* ClosestWidget(); // to the middle of the view
	Entry ClosestData();
	bool IsBusy() const;

	// ---- Moving. The answer is none when it cannot begin.
	engine::RoutineHandle scroll_to_data(const Entry& data, engine::SceneObject* target = nullptr);
	engine::RoutineHandle snap_to_data(const Entry& data); // at once, but for the last bit
	engine::RoutineHandle center_on_transform(engine::SceneObject* target, bool is_scrolling,
	                                          std::function<void()> callback = {});
	void toggle_additional_input(bool is_available); // dragging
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
	void update_min_max();
	void evaluate_positions();
	bool shift_widgets();
	void spring_to_limits();

	float y() const; // how far the list has been moved up
	float units_per_world() const;
	bool move(float units, bool is_evaluated = true);       // false: only as far as the list goes
	float way_to_center(engine::SceneObject& target) const; // in the world, upwards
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
	float m_spring_power = 0; // the part of what lies beyond the end that is taken back; 0: none
	float m_scroll_speed = 1;
	float m_scroll_dy_min = 0, m_scroll_dy_max = 0; // world units a frame; a maximum of 0 is no limit
	float m_y_min_offset = 0, m_y_max_offset = 0;
	bool m_center_on_stop_moving = false, m_is_aspect_ratio = false;

	engine::Ref<UIBase> m_owner;
	Entries m_data;
	Widgets m_widgets;
	int32_t m_cell_height = 0;
	int32_t m_shift_index = 0; // of the entry that the first row shows
	float m_limit = 0;         // where the list was when that row became the first
	int32_t m_dirty_counter = 0;
	float m_y_min = 0, m_y_max = 0;
	float m_rest_y = 0; // where the layout has put it
	bool m_is_hidden_until_calm = false;
	engine::Ref<WidgetScrollable> m_closest_widget;
	engine::RoutineSlot m_coroutine_center, m_coroutine_line_up, m_coroutine_scroll, m_coroutine_snap;
};

} // namespace game
