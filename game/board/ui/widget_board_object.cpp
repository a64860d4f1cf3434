#include "game/board/ui/widget_board_object.h"

#include "engine/core/loop.h"
#include "engine/ui/touch/drag_item.h"
#include "game/board/board_object.h"
#include "game/board/ui/widget_board_socket.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_motion.h"

#include <algorithm>

namespace game {

using ObjectState = WidgetBoardObjectState;
using engine::lerp;
using engine::Vec3;

static double now() { return engine::Loop::current().time().now; }

WidgetBoardSocket* WidgetBoardObject::WidgetSocket() const { return m_widget_socket.get(); }
void WidgetBoardObject::move_to(WidgetBoardSocket* socket) { m_widget_socket = socket; }
Vec3 WidgetBoardObject::SocketCenter() const { return m_widget_socket ? m_widget_socket->Center() : Vec3(); }

void WidgetBoardObject::populate(WidgetBoardSocket* widget_socket)
{
	m_widget_socket = widget_socket;
	if (!widget_socket) return dismiss();
	set_state(ObjectState::Resting);
	show(true);
}

void WidgetBoardObject::set_state(ObjectState state)
{
	m_wait_to_return_to_socket.stop();
	m_state = state;
	++m_num_state_changes;
	m_time_state_changed = now();
	if (m_duration_return <= 0) m_duration_return = 1;
	m_initial_position = object().world_position();
	m_initial_scale = object().scale();
	m_position_drag_snap = {};
	if (state == ObjectState::Resting || state == ObjectState::Spawning) {
		object().set_scale(state == ObjectState::Resting ? 1 : 0);
		object().set_world_position(SocketCenter());
	}
	toggle_interactable(IsDragAvailable());
}

// ---- Motion

void WidgetBoardObject::update(float)
{
	if (!m_widget_socket) return;
	toggle_interactable(IsDragAvailable()); // the end of a drag switches it on
	float time = 0;
	if (m_state == ObjectState::Dragging) {
		follow_finger();
	} else if (m_state == ObjectState::ReturnToSocket && glide(time)) {
		object().set_scale(lerp(m_initial_scale, {1, 1, 1}, time));
	} else if (m_state == ObjectState::Swapping && glide(time)) {
		const float from_middle = 2 * time - 1;
		object().set_scale(lerp(1, m_scale_swap, 1 - from_middle * from_middle));
	}
}

// The drag item holds the widget at the point that was touched. This moves its centre under the finger.
void WidgetBoardObject::follow_finger()
{
	const float settled =
	    std::clamp(float(now() - m_time_state_changed) * m_inverse_duration_drag_start, 0.f, 1.f);
	const Vec3 offset = m_drag_drop_item ? m_drag_drop_item->OffsetDragTouchStart() : Vec3();
	const Vec3 snap = offset * settled;
	object().set_position(object().position() + snap - m_position_drag_snap);
	object().set_scale(lerp(1, m_scale_drag, settled));
	m_position_drag_snap = snap;
}

bool WidgetBoardObject::glide(float& time)
{
	time = float(now() - m_time_state_changed) / m_duration_return;
	if (time >= 1) {
		set_state(ObjectState::Resting);
		return false;
	}
	const float way = m_animation_curve_return.empty() ? time : m_animation_curve_return.evaluate(time);
	object().set_world_position(lerp(m_initial_position, SocketCenter(), std::max(way, 0.01f)));
	return true;
}

void WidgetBoardObject::finish_motion()
{
	if (m_state == ObjectState::ReturnToSocket || m_state == ObjectState::Swapping)
		set_state(ObjectState::Resting);
	else if (m_state == ObjectState::Spawning)
		FlyoffManager::skip_to(m_widget_socket);
}

// ---- Dragging

void WidgetBoardObject::on_drag_drop_start()
{
	WidgetDragDrop::on_drag_drop_start();
	set_state(ObjectState::Dragging);
}

// Drop targets accept only a widget that is still in the state Dragging.
void WidgetBoardObject::on_drag_drop_end()
{
	if (engine::UITouch::is_canceled()) return_to_socket();
	WidgetDragDrop::on_drag_drop_end();
	wait_to_return_to_socket();
}

// Waits a frame, because a target that accepts the drop changes the state in this one.
void WidgetBoardObject::wait_to_return_to_socket()
{
	if (m_state == ObjectState::Dragging && is_enabled())
		wait_to_call([this] { return_to_socket(); }, m_wait_to_return_to_socket);
}

void WidgetBoardObject::on_disable()
{
	WidgetDragDrop::on_disable();
	if (m_state != ObjectState::Invalid) set_state(ObjectState::Resting); // skips the rest of a movement
}

void WidgetBoardObject::make_ghost() { toggle_interactable(false); }

// ---- Arriving

Choreography::Options WidgetBoardObject::begin_flyoff(SceneNode start)
{
	set_state(ObjectState::Spawning);
	const auto land = [self = engine::Ref(this), states = m_num_state_changes] {
		if (self && self->m_num_state_changes == states) self->on_wait_for_flyoff_complete();
	};
	Choreography::Options options{.BezierOptions = {.Start = start, .End = m_widget_socket}};
	options.BezierOptions.OnFinishedEvent.add(land);
	return options;
}

void WidgetBoardObject::on_wait_for_flyoff_complete()
{
	set_state(ObjectState::Resting);
	if (!is_enabled()) return;
	VisualEffectsManager::spawn(m_visual_effect_flyoff_complete, this);
	play_tweens_show();
}

void WidgetBoardObject::play_tweens_show() { UIHelper::play(m_tweens_show); }

void WidgetBoardObject::clear()
{
	WidgetDragDrop::clear();
	m_state = ObjectState::Invalid;
	++m_num_state_changes;
	m_widget_socket = nullptr;
}

} // namespace game
