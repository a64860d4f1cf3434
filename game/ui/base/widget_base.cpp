#include "game/ui/base/widget_base.h"

#include "engine/motion/tween.h"
#include "engine/ui/touch/scroll_view.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/helpers/ui_helper_places.h"

namespace game {

// ---- State

bool WidgetBase::IsIdle() const { return object().active_self() && !IsTransitioning(); }
bool WidgetBase::IsShowing() const { return object().active_in_hierarchy() && !IsTransitioning(); }

bool WidgetBase::IsOnScreen() const
{
	const engine::Vec3 middle = object().world_position();
	return std::abs(middle.x) <= 1 && std::abs(middle.y) <= 1 && object().active_in_hierarchy();
}

engine::Camera WidgetBase::get_ui_camera() const { return UIHelper::get_ui_camera(get_layer()); }

InterfacePiece* WidgetBase::enclosing_ui()
{
	if (!m_ui_base)
		for (const engine::SceneObject* above = &object(); above && !m_ui_base; above = above->parent())
			for (InterfacePiece* const piece : above->get_all<InterfacePiece>())
				if (piece->is_a(UIBase::CLASS_NAME)) m_ui_base = piece;
	return m_ui_base.get();
}

void WidgetBase::assign_scroll_view(engine::UIScrollView* scroll_view)
{
	for (auto* const drag : object().all_in_children<engine::UIDragScrollView>())
		drag->set_scroll_view(scroll_view);
}

void WidgetBase::start_timer(const Labels& labels)
{
	if (object().active_in_hierarchy()) InterfacePiece::start_timer(labels);
}

void WidgetBase::start_timer(const Labels& labels, double seconds)
{
	if (object().active_in_hierarchy()) InterfacePiece::start_timer(labels, seconds);
}

// ---- Showing

void WidgetBase::show(bool is_tween_skipped)
{
	if (IsIdle()) {
		object().active_in_hierarchy() ? wait_to_refresh_end_of_frame() : refresh();
		return;
	}
	stop_routines();
	if (std::exchange(m_is_dismissed, false) && is_enabled()) {
		undo_dismiss();
		add_listeners(); // on_enable() will not run
	}
	m_is_tween_skipped = is_tween_skipped;
	on_show_start();
}

void WidgetBase::on_show_start()
{
	object().set_active(true);
	stop_tweens();
	const bool is_skipped = std::exchange(m_is_tween_skipped, false) || !object().active_in_hierarchy();
	const float duration = play_tweens_show(is_skipped);
	if (duration > 0)
		wait_to_call([this] { complete_show(); }, m_wait_for_show_complete, duration);
	else
		complete_show();
}

void WidgetBase::complete_show()
{
	if (!object().active_in_hierarchy()) return;
	send_events_on_show();
	start_coroutines();
	if (is_enabled()) wait_to_refresh_end_of_frame(); // A listener may have hidden it.
}

// ---- Dismissing

void WidgetBase::dismiss(bool is_tween_skipped)
{
	if (!object().active_self() || IsDismissInProgress()) return;
	m_is_tween_skipped = is_tween_skipped;
	on_dismiss_start();
}

void WidgetBase::on_dismiss_start()
{
	stop_routines();
	stop_tweens();
	remove_listeners();
	m_is_dismissed = true;
	const bool is_skipped = std::exchange(m_is_tween_skipped, false) || !object().active_in_hierarchy();
	const float duration = play_tweens_dismiss(is_skipped);
	if (duration > 0)
		wait_to_call([this] { complete_dismiss(); }, m_wait_for_dismiss_complete, duration);
	else
		complete_dismiss();
}

// Undoes what the tweens of the dismissal have done, so that the widget looks shown again.
void WidgetBase::undo_dismiss()
{
	UIHelper::reset(m_tweens_dismiss, /*is_relative=*/false);
	UIHelper::skip(m_tweens_show);
}

void WidgetBase::complete_dismiss()
{
	object().set_active(false);
	send_events_on_dismiss();
}

void WidgetBase::wait_to_dismiss(float delay)
{
	wait_to_call([this] { dismiss(); }, m_wait_to_dismiss, delay);
}

void WidgetBase::wait_to_dismiss_end_of_frame()
{
	wait_to_call([this] { dismiss(); }, m_wait_to_dismiss, /*is_end_of_frame=*/true);
}

// ---- Tweens

float WidgetBase::play_tweens_show(bool is_skipped) { return play_tweens(m_tweens_show, is_skipped); }
float WidgetBase::play_tweens_dismiss(bool is_skipped) { return play_tweens(m_tweens_dismiss, is_skipped); }

float WidgetBase::play_tweens(const std::vector<engine::Ref<engine::Tween>>& tweens, bool is_skipped)
{
	if (is_skipped) {
		UIHelper::skip(tweens);
		return 0;
	}
	const bool is_any_playing =
	    UIHelper::is_any_playing(m_tweens_show) || UIHelper::is_any_playing(m_tweens_dismiss);
	return UIHelper::play(tweens, true, !is_any_playing);
}

void WidgetBase::stop_tweens()
{
	UIHelper::stop(m_tweens_show);
	UIHelper::stop(m_tweens_dismiss);
}

// ---- Life

void WidgetBase::on_enable()
{
	InterfacePiece::on_enable();
	// Still set if the parent was hidden during the dismissal, or if code activated the object itself.
	if (std::exchange(m_is_dismissed, false)) undo_dismiss();
	add_listeners();
	start_coroutines();
	if (is_enabled()) wait_to_refresh_end_of_frame();
}

void WidgetBase::return_to_pool(bool send_to_recycling)
{
	if (IsInputDisabled()) MutexInput().clear();
	m_ui_base = nullptr;
	forget_parts();
	InterfacePiece::return_to_pool(send_to_recycling);
}

} // namespace game
