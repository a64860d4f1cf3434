// Base class of the widgets that show board objects.
#pragma once

#include "engine/values/curve.h"
#include "game/enums/visual_effect_type.h"
#include "game/enums/widget_board_object_state.h"
#include "game/hud/flyoffs/flyoff_base.h"
#include "game/ui/widgets/widget_drag_drop.h"

#include <memory>

namespace game {

class BoardObject;
class WidgetBoardSocket;

// A pooled widget that belongs to a WidgetBoardSocket and rests at its center unless it is being dragged or
// animated.
class WidgetBoardObject : public WidgetDragDrop {
	COMPONENT(WidgetBoardObject, WidgetDragDrop)
	FIELDS(m_inverse_duration_drag_start, m_visual_effect_flyoff_complete, m_animation_curve_return,
	       m_alpha_ghost, m_duration_return, m_scale_drag, m_scale_swap)

	virtual std::shared_ptr<game::BoardObject> BoardObject() const { return {}; } // the object shown
	WidgetBoardSocket* WidgetSocket() const;
	engine::Vec3 SocketCenter() const;

	WidgetBoardObjectState State() const { return m_state; }
	double TimeStateChanged() const { return m_time_state_changed; } // seconds of the frame clock
	float AlphaGhost() const { return m_alpha_ghost; }
	void set_state(WidgetBoardObjectState state);
	void return_to_socket() { set_state(WidgetBoardObjectState::ReturnToSocket); }
	void swap() { set_state(WidgetBoardObjectState::Swapping); }
	void finish_motion(); // A widget that arrives, returns to its socket or swaps rests there at once.
	bool IsDragAvailable() const override { return false; }

	void on_drag_drop_start() override;
	void on_drag_drop_end() override;
	virtual void make_ghost();
	virtual void update(float delta); // called every frame by the board
	virtual void show_flyoff() {}     // plays the fly-off that brings the object onto the board
	virtual void play_tweens_show();
	using WidgetBase::play_tweens_show;
	// Assigns the widget to another socket without changing its position on the screen.
	void move_to(WidgetBoardSocket* socket);
	void clear() override;

protected:
	void populate(WidgetBoardSocket* widget_socket);
	void wait_to_return_to_socket();
	void on_disable() override;

	// Hides the widget and returns options for a fly-off that reveals it again on landing.
	Choreography::Options begin_flyoff(SceneNode start);
	void on_wait_for_flyoff_complete();

	float m_alpha_ghost = 0.35f;

private:
	void follow_finger();
	bool glide(float& time); // returns false once the widget has arrived

	float m_inverse_duration_drag_start = 10; // 1 / seconds to center under the finger
	VisualEffectType m_visual_effect_flyoff_complete = VisualEffectType::Invalid;
	engine::Curve m_animation_curve_return; // easing of the return to the socket, 0 to 1
	float m_duration_return = 0.2f;         // seconds
	float m_scale_drag = 1.15f;
	float m_scale_swap = 1.25f;

	engine::Ref<WidgetBoardSocket> m_widget_socket;
	WidgetBoardObjectState m_state = WidgetBoardObjectState::Invalid;
	double m_time_state_changed = 0;
	uint32_t m_num_state_changes = 0; // counts state changes, to detect stale fly-off callbacks
	engine::Vec3 m_initial_position;
	engine::Vec3 m_initial_scale;
	engine::Vec3 m_position_drag_snap; // offset applied so far to center it under the finger
	engine::RoutineSlot m_wait_to_return_to_socket;
};

} // namespace game
