// Base of what shows the things on the board.
#pragma once

#include "engine/core/curve.h"
#include "game/enums/visual_effect_type.h"
#include "game/enums/widget_board_object_state.h"
#include "game/hud/flyoffs/flyoff_base.h"
#include "game/ui/widgets/widget_drag_drop.h"

#include <memory>

namespace game {

class BoardObject;
class WidgetBoardSocket;

// Belongs to the widget of its socket and rests in the middle of that, unless its state says otherwise. It
// comes from a pool and goes back there.
class WidgetBoardObject : public WidgetDragDrop {
	COMPONENT(WidgetBoardObject, WidgetDragDrop)
	FIELDS(m_inverse_duration_drag_start, m_visual_effect_flyoff_complete, m_animation_curve_return,
	       m_alpha_ghost, m_duration_return, m_scale_drag, m_scale_swap)

	virtual std::shared_ptr<game::BoardObject> BoardObject() const { return {}; } // that it shows
	WidgetBoardSocket* WidgetSocket() const;
	engine::Vec3 SocketCenter() const;

	WidgetBoardObjectState State() const { return m_state; }
	double TimeStateChanged() const { return m_time_state_changed; } // seconds of the frame clock
	float AlphaGhost() const { return m_alpha_ghost; }
	void set_state(WidgetBoardObjectState state);
	void return_to_socket() { set_state(WidgetBoardObjectState::ReturnToSocket); }
	void swap() { set_state(WidgetBoardObjectState::Swapping); }
	bool IsDragAvailable() const override { return false; }

	void on_drag_drop_start() override;
	void on_drag_drop_end() override;
	virtual void make_ghost();
	virtual void update(float delta); // once a frame, by the board
	virtual void show_flyoff() {}     // the way by which it comes onto the board
	virtual void play_tweens_show();
	using WidgetBase::play_tweens_show;
	// Another socket is its own from now on; it stays where it is seen.
	void move_to(WidgetBoardSocket* socket);
	void clear() override;

protected:
	void populate(WidgetBoardSocket* widget_socket);
	void wait_to_return_to_socket();
	void refuse_drag(); // that is just beginning
	void on_disable() override;

	// Unseen until what flies in its place has landed.
	FlyoffOptions begin_flyoff(SceneNode start);
	void on_wait_for_flyoff_complete();

	float m_alpha_ghost = 0.35f;

private:
	void follow_finger();
	bool glide(float& time); // false: it has arrived

	float m_inverse_duration_drag_start = 10; // how fast it settles under the finger
	VisualEffectType m_visual_effect_flyoff_complete = VisualEffectType::Invalid;
	engine::Curve m_animation_curve_return; // of the way back, from 0 to 1
	float m_duration_return = 0.2f;         // seconds
	float m_scale_drag = 1.15f, m_scale_swap = 1.25f;

	engine::Ref<WidgetBoardSocket> m_widget_socket;
	WidgetBoardObjectState m_state = WidgetBoardObjectState::Invalid;
	double m_time_state_changed = 0;
	uint32_t m_num_states = 0; // so far: tells a landing that comes too late
	engine::Vec3 m_initial_position, m_initial_scale;
	engine::Vec3 m_position_drag_snap; // how far it has moved under the finger
	engine::RoutineSlot m_wait_to_return_to_socket;
};

} // namespace game
