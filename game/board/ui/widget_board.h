// The view of the board.
#pragma once

#include "game/board/ui/active_board_box.h"
#include "game/board/ui/active_candy_merge.h"
#include "game/board/ui/widget_board_socket.h"
#include "game/enums/open_type.h"
#include "game/util/ptr.h"

#include <list>

namespace game {

class CandyBox;
class CandyDefinition;
class CurrencyBox;
class EggBox;
class LuckyEvent;
class LuckyEventBox;
class LuckyEventDefinition;
class WidgetCandyBox;
class WidgetEgg;
class WidgetEggBox;
class WidgetLuckyEventBox;
class WidgetLuckyEventType;
struct CandyChangeData;

// Has one widget per socket and animates the merges and box openings that BoardManager reports. While no
// animation runs, it spawns the next pending object onto the board.
class WidgetBoard : public WidgetBase {
	COMPONENT(WidgetBoard, WidgetBase)
	FIELDS(m_cells, m_widgets_board_socket, m_panel_widgets_draggable, m_panel_widgets_dragged,
	       m_top_of_board, m_height, m_duration_merge_split, m_duration_merge_shake, m_duration_merge_smash,
	       m_duration_merge_scale, m_offset_x_merge, m_radius_merge_shake, m_scale_merge,
	       m_num_encouraging_text, m_pitch_delta, m_spawn_delay_seconds, m_widgets_lucky_event_type)

	static inline engine::Event<> on_widget_board_show_event;
	static inline engine::Event<> on_widget_board_dismiss_event;

	bool IsBusy() const; // true during its show or dismiss tweens, a merge or a box opening
	bool IsPaused() { return m_mutex_pause && m_mutex_pause->IsLocked(); }
	float TopOfBoard() const; // in screen coordinates

	// ---- Widget lookup. Returns null if no widget shows the object.
	const std::vector<engine::Ref<WidgetBoardSocket>>& sockets() const { return m_widgets_board_socket; }
	WidgetBoardSocket* get_widget_board_socket(const BoardSocket* socket) const;
	WidgetBoardSocket* get_widget_board_socket(const std::shared_ptr<game::BoardObject>& object) const;
	WidgetBoardSocket* get_widget_board_socket(const WidgetCandy* widget) const;
	WidgetCandy* get_widget_candy(const Ptr<Candy>& candy) const;
	WidgetCandy* get_widget_candy(const std::shared_ptr<CandyDefinition>& definition) const;
	WidgetCandyBox* get_widget_candy_box(const std::shared_ptr<CandyBox>& box) const;
	WidgetEgg* get_widget_egg(const std::shared_ptr<Egg>& egg) const;
	WidgetEggBox* get_widget_egg_box(const std::shared_ptr<EggBox>& box) const;
	WidgetLuckyEventBox* get_widget_lucky_event_box() const; // the first in socket order
	WidgetLuckyEventBox*
	get_widget_lucky_event_box(const std::shared_ptr<LuckyEventDefinition>& definition) const;

	// ---- Pausing. The board is paused while any requester holds it; pausing finishes all animations.
	Mutex& MutexPause();
	void pause(SceneNode requester) { MutexPause().latch(requester); }
	void unpause() { IsIdle() ? unpause(this) : wait_to_unpause(); } // releases the board's own request
	void unpause(SceneNode requester) { MutexPause().release(requester); }
	void wait_to_unpause() { MutexPause().release(this, 0.1f); }

protected:
	void on_enable() override;
	void on_frame(float delta) override;
	void on_disable() override;
	void on_stop_all_coroutines() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	float play_tweens_show(bool is_skipped) override;
	float play_tweens_dismiss(bool is_skipped) override;
	void send_events_on_show() override { on_widget_board_show_event(); }
	void send_events_on_dismiss() override { on_widget_board_dismiss_event(); }
	void toggle_additional_input(bool is_available) override;
	void add_listeners() override;

private:
	// ---- Layout
	void populate();
	void reposition();
	engine::Vec2 get_position(int32_t index, int32_t count) const;
	float get_scale(int32_t count) const;
	engine::Routine new_sockets_routine(int32_t first, int32_t count);
	void on_board_socket_count_changed_listener() { populate(); }
	void refresh_lucky_event();

	// ---- Animation
	void update_widgets(float delta);
	void update_widgets_ghost();
	void update_immediate(); // finishes all animations at once
	void bring_to_front(WidgetBoardObject& widget);
	void put_back(WidgetBoardObject& widget);
	void on_board_objects_swapped_listener(BoardSocket& source, BoardSocket& target);
	void on_candy_merged_listener(const CandyMergeData& data);
	void on_board_socket_free_up_listener(BoardSocket& socket);
	void on_widget_candy_drag_drop_start_listener(WidgetCandy& widget);
	void on_widget_candy_drag_drop_end_listener(WidgetCandy& widget);
	void on_candy_definitions_pending_listener() { pause(this); }
	void on_candy_definitions_changed_listener(const CandyChangeData&) { wait_to_unpause(); }

	// ---- Quick hands: a drag or drop ends the animation of its cell, a tap the flight of a box or an egg.
	void on_press_listener(engine::SceneObject* touched, bool is_pressed);
	WidgetCandy* hurry(const WidgetBoardSocket* socket);
	void on_unclaimed_drag_listener();
	void on_widget_drag_drop_end_listener(WidgetDragDrop* dropped);

	// ---- Merge animation: split, shake, smash, scale. The bool functions return false once it has finished.
	void update_active_merges(float delta);
	bool update_active_merge(ActiveCandyMerge& merge);
	void update_active_merge_split(ActiveCandyMerge& merge);
	void update_active_merge_shake(ActiveCandyMerge& merge);
	void update_active_merge_smash(ActiveCandyMerge& merge);
	bool update_active_merge_scale(ActiveCandyMerge& merge);
	void merge_smash(ActiveCandyMerge& merge);
	void finish_merge(const WidgetBoardSocket* target); // shows its result at once
	void drop(ActiveCandyMerge& merge);
	engine::Vec3 merge_position(const ActiveCandyMerge& merge, float side) const; // -1: left; 1: right
	engine::Vec3 add_shake_offset(engine::Vec3 place) const;
	float world_per_view_unit() const; // world units per view unit

	// ---- Box opening animation
	void update_active_openings(const WidgetBoardSocket* hurried = nullptr); // whose box does not wait
	void complete(const ActiveBoardBox& opening);
	void begin_opening(BoardSocket& socket, const std::shared_ptr<game::BoardObject>& box, OpenType type,
	                   const std::function<void(ActiveBoardBox&)>& fill);
	void on_candy_box_opened_listener(BoardSocket& socket, const std::shared_ptr<CandyBox>& box,
	                                  const Ptr<Candy>& candy, OpenType type);
	void on_currency_box_opened_listener(BoardSocket& socket, const std::shared_ptr<CurrencyBox>& box,
	                                     const CurrencyDelta& delta, OpenType type);
	void on_egg_box_opened_listener(BoardSocket& socket, const std::shared_ptr<EggBox>& box,
	                                const std::shared_ptr<Egg>& egg, OpenType type);
	void on_lucky_event_box_opened_listener(BoardSocket& socket, const std::shared_ptr<LuckyEventBox>& box,
	                                        const std::shared_ptr<LuckyEvent>& lucky_event, OpenType type);

	// ---- Spawning. These return true if an object was placed or moved.
	bool auto_merge();
	bool is_spawn_possible() const;
	bool spawn_lucky_event_box();
	bool spawn_return_to_player();
	bool spawn_from_queue();
	bool spawn_random();
	void update_time_valid_spawn();
	template<class T> void on_created_listener(BoardSocket& socket, const std::shared_ptr<T>&)
	{
		WidgetBoardSocket* const widget = get_widget_board_socket(&socket);
		if (widget && widget->create_widget()) widget->show_flyoff();
	}
	template<class T> void on_removed_listener(BoardSocket&, const std::shared_ptr<T>&)
	{
		update_time_valid_spawn();
	}

	engine::Ref<engine::SceneObject> m_cells; // parent of the sockets and both panels
	std::vector<engine::Ref<WidgetBoardSocket>> m_widgets_board_socket; // indexed by socket index
	engine::Ref<engine::SceneObject> m_panel_widgets_draggable;
	engine::Ref<engine::SceneObject> m_panel_widgets_dragged; // drawn above the draggable panel
	engine::Ref<engine::SceneObject> m_top_of_board;
	List<WidgetLuckyEventType> m_widgets_lucky_event_type;
	float m_height = 0;                   // twice the distance between two sockets
	float m_duration_merge_split = 0.12f; // seconds
	float m_duration_merge_shake = 0.1f;  // seconds
	float m_duration_merge_smash = 0.08f; // seconds
	float m_duration_merge_scale = 0.2f;  // seconds
	float m_offset_x_merge = 30;          // view units
	float m_radius_merge_shake = 6;       // view units
	float m_scale_merge = 1.3f;           // peak scale
	int32_t m_num_encouraging_text = 5;   // number of pitch steps in a combo
	float m_pitch_delta = 0.06f;          // pitch added per step
	double m_spawn_delay_seconds = 0.5;   // pause in spawning after a merge

	int32_t m_num_sockets = 0; // number of sockets currently laid out
	double m_time_valid_spawn = 0;
	std::list<ActiveBoardBox> m_active_board_boxes;
	std::list<ActiveCandyMerge> m_active_candy_merges;
	std::unique_ptr<Mutex> m_mutex_pause;
	engine::RoutineSlot m_coroutine_new_sockets;
};

} // namespace game
