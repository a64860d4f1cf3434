#include "game/ui/base/interface_piece.h"

#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using hadrix::CoroutineHelper;

// ---- Routines

engine::RoutineHandle InterfacePiece::start_coroutine(engine::Routine routine, engine::RoutineSlot& handle)
{
	return CoroutineHelper::start_coroutine(this, std::move(routine), handle);
}

void InterfacePiece::wait_to_call(std::function<void()> action, engine::RoutineSlot& handle,
                                  bool is_end_of_frame)
{
	CoroutineHelper::wait_to_call(this, std::move(action), handle, is_end_of_frame);
}

void InterfacePiece::wait_to_call(std::function<void()> action, engine::RoutineSlot& handle, double delay,
                                  bool is_end_of_frame)
{
	CoroutineHelper::wait_to_call(this, std::move(action), handle, float(delay), is_end_of_frame);
}

// ---- Refreshing

void InterfacePiece::wait_to_refresh(float delay)
{
	wait_to_call([this] { on_wait_to_refresh(); }, m_wait_to_refresh, delay);
}

void InterfacePiece::wait_to_refresh_end_of_frame()
{
	wait_to_call([this] { on_wait_to_refresh(); }, m_wait_to_refresh, /*is_end_of_frame=*/true);
}

// ---- Input lock

Mutex& InterfacePiece::MutexInput()
{
	if (!m_mutex_input)
		m_mutex_input = std::make_unique<Mutex>(this, [this](bool is_locked) { toggle_input(is_locked); });
	return *m_mutex_input;
}

void InterfacePiece::disable_input(const engine::Component* requester, engine::RoutineHandle routine)
{
	MutexInput().latch(requester, routine);
}
void InterfacePiece::disable_input(SceneNode requester) { MutexInput().latch(requester); }
void InterfacePiece::enable_input(const engine::Component* requester, engine::RoutineHandle routine)
{
	MutexInput().release(requester, routine);
}
void InterfacePiece::enable_input(SceneNode requester) { MutexInput().release(requester); }
void InterfacePiece::enable_input(SceneNode requester, float delay)
{
	MutexInput().release(requester, delay);
}
void InterfacePiece::enable_input(SceneNode requester, engine::RoutineSlot& coroutine, float delay)
{
	MutexInput().release(requester, coroutine, delay);
}

engine::Routine InterfacePiece::disable_input(engine::Ref<engine::Component> requester,
                                              std::function<engine::RoutineHandle()> routine_source)
{
	return MutexInput().latch(requester, std::move(routine_source));
}

void InterfacePiece::validate_disable_input_requests()
{
	if (m_mutex_input) m_mutex_input->validate_requests();
}

void InterfacePiece::toggle_input(bool is_locked)
{
	set_input_enabled(!is_locked);
	if (is_locked && is_enabled()) start_coroutine(watch_input_lock(), m_coroutine_mutex);
}

void InterfacePiece::set_input_enabled(bool is_enabled)
{
	QuibHelper::enable_all(BoxColliders(), is_enabled);
	QuibHelper::enable_all(BoxColliders2D(), is_enabled);
	QuibHelper::enable_all(Buttons(), is_enabled);
	toggle_additional_input(is_enabled);
	if (!is_enabled) return;
	// The lists include the parts of nested widgets, which may hold locks of their own.
	for (InterfacePiece* const inner : object().all_in_children<InterfacePiece>())
		if (inner != this && inner->m_mutex_input && inner->m_mutex_input->NumLockRequests() > 0)
			inner->set_input_enabled(false);
}

engine::Routine InterfacePiece::watch_input_lock()
{
	do co_await CoroutineHelper::WAIT_FOR_HALF_SECOND;
	while (m_mutex_input->IsLocked());
}

// ---- What can be touched on it

struct InterfacePiece::Parts : UIHelper::TouchParts {
	List<WidgetButton> widgets_button;
};

InterfacePiece::Parts& InterfacePiece::parts()
{
	if (!m_parts) {
		m_parts = std::make_shared<Parts>(Parts{UIHelper::get_box_colliders_and_buttons(this), {}});
		for (WidgetButton* const widget : object().all_in_children<WidgetButton>())
			m_parts->widgets_button.push_back(widget);
	}
	return *m_parts;
}

void InterfacePiece::forget_parts() { m_parts.reset(); }
void InterfacePiece::on_resource_attached(engine::SceneObject&) { forget_parts(); }

const InterfacePiece::List<engine::UIButton>& InterfacePiece::Buttons() { return parts().buttons; }
const InterfacePiece::List<engine::BoxCollider>& InterfacePiece::BoxColliders()
{
	return parts().box_colliders;
}
const InterfacePiece::List<engine::BoxCollider2D>& InterfacePiece::BoxColliders2D()
{
	return parts().box_colliders_2D;
}
const InterfacePiece::List<WidgetButton>& InterfacePiece::WidgetsButton() { return parts().widgets_button; }

std::vector<engine::UIButton*> InterfacePiece::get_buttons(std::string_view action)
{
	std::vector<engine::UIButton*> found;
	for (const auto& button : Buttons())
		if (UIHelper::has_action(button.get(), this, action)) found.push_back(button.get());
	return found;
}

engine::UIButton* InterfacePiece::get_button(std::string_view action)
{
	const auto found = get_buttons(action);
	return found.empty() ? nullptr : found.front();
}

std::vector<WidgetButton*> InterfacePiece::get_widgets_button(std::string_view action)
{
	std::vector<WidgetButton*> found;
	for (const auto& widget : WidgetsButton())
		if (widget && widget->has_action(this, action)) found.push_back(widget.get());
	return found;
}

WidgetButton* InterfacePiece::get_widget_button(std::string_view action)
{
	const auto found = get_widgets_button(action);
	return found.empty() ? nullptr : found.front();
}

// ---- Count-downs

void InterfacePiece::start_timer(Label label, double seconds)
{
	stop_timer(label);
	if (!label || seconds <= 0 || !object().active_in_hierarchy()) return;
	// The routine begins a frame later; until then the label would show "-".
	UIHelper::set_timer(label, seconds);
	start_coroutine(count_down(label, seconds), m_coroutines_label[label.get()]);
}

void InterfacePiece::start_timer(const Labels& labels)
{
	for (const Label& label : labels) start_timer(label);
}

void InterfacePiece::start_timer(const Labels& labels, double seconds)
{
	for (const Label& label : labels) start_timer(label, seconds);
}

void InterfacePiece::stop_timer(Label label)
{
	if (!label) return;
	label->set_text("-");
	m_coroutines_label.erase(label.get());
}

engine::Routine InterfacePiece::count_down(Label label, double seconds)
{
	constexpr double DAY = 86400, HOUR = 3600;
	co_await engine::next_frame;
	if (label) label->object().set_active(true);
	while (label && seconds > 0) {
		seconds = get_timer_seconds(label);
		UIHelper::set_timer(label, seconds);
		on_timer_changed(label, seconds);
		co_await (seconds > DAY    ? CoroutineHelper::WAIT_FOR_MINUTE
		          : seconds > HOUR ? CoroutineHelper::WAIT_FOR_SECONDS_10
		                           : CoroutineHelper::WAIT_FOR_HALF_SECOND);
	}
	UIHelper::set_timer(label, 0);
	co_await CoroutineHelper::WAIT_FOR_HALF_SECOND;
	on_timer_complete(label);
}

// ---- Rising texts

void InterfacePiece::show_flyoff_text(const std::string& text, SceneNode origin)
{
	const double now = engine::Loop::current().time().now;
	double& cooldown_end = flyoff_cooldown_end();
	if (text.empty() || now < cooldown_end) return;
	cooldown_end = now + FlyoffManager::show_flyoff_text(text, origin.get());
}

void InterfacePiece::show_flyoff_text(const std::string& text, const engine::UIButton* origin)
{
	show_flyoff_text(text, SceneNode(origin ? origin->FlyoffOrigin() : nullptr));
}

void InterfacePiece::show_flyoff_text(const std::string& text, const WidgetButton* origin)
{
	show_flyoff_text(text, SceneNode(origin ? origin->FlyoffOrigin() : nullptr));
}

// ---- Life

void InterfacePiece::add_listeners()
{
	remove_listeners();
	listen<&InterfacePiece::on_main_pause_listener>(Main::on_main_pause_event);
	listen<&InterfacePiece::on_main_unpause_listener>(Main::on_main_unpause_event);
}

void InterfacePiece::remove_listeners() { stop_listening(); }

void InterfacePiece::on_stop_all_coroutines()
{
	if (m_mutex_input) m_mutex_input->on_stop_all_coroutines();
}

void InterfacePiece::on_enable()
{
	ResourceBase::on_enable();
	if (IsInputDisabled()) toggle_input(true); // Watches a lock that was taken while the piece was hidden.
}

void InterfacePiece::on_disable()
{
	if (m_mutex_input) m_mutex_input->clear();
	remove_listeners();
}

} // namespace game
