// ScreenHabitat: showing, loading, and the features that accompany a habitat.
#include "game/habitat_ui/habitat/screen_habitat.h"

#include "engine/core/random.h"
#include "engine/ui/panel.h"
#include "game/animals/animal.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/enums/egg_source.h"
#include "game/enums/egg_type.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/ui/flyoff_lucky_event_tap.h"
#include "game/habitat_ui/habitat/widget_animal_bubble.h"
#include "game/habitat_ui/habitat/widget_animal_radial.h"
#include "game/habitat_ui/habitat/widget_habitat_complete.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/habitat_ui/world/world_object_habitat.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/resources/resource_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

// ---- State

bool ScreenHabitat::IsScreenIdle()
{
	const ScreenHabitat* const screen = ScreenManager::get<ScreenHabitat>();
	return screen && screen->IsIdle();
}

bool ScreenHabitat::IsIdle() const
{
	return !s_is_loading && !s_is_feed_mode && !s_is_move_mode && ScreenBase::IsIdle();
}

game::HabitatType ScreenHabitat::HabitatType() const
{
	return m_habitat_definition ? m_habitat_definition->HabitatType() : game::HabitatType::Invalid;
}

const ScreenHabitat::Nodes& ScreenHabitat::PathingNodes() const
{
	static const Nodes s_empty;
	return m_world_object_habitat ? m_world_object_habitat->PathingNodes() : s_empty;
}

engine::SceneObject* ScreenHabitat::AttachPointUI() const { return SceneNode(m_panel_ui).get(); }
engine::SceneObject* ScreenHabitat::AttachPointWorld() const { return SceneNode(m_panel_world).get(); }
RenderQueueTarget* ScreenHabitat::RenderTarget() const { return m_render_target.get(); }

// ---- Showing and leaving

void ScreenHabitat::show(const Arguments& arguments)
{
	const engine::Callback callback = QuibHelper::get<engine::Callback>(arguments);
	invoke_show(EnumHelper::get_enum(arguments, game::HabitatType::Invalid), callback, arguments);
}

void ScreenHabitat::invoke_show(game::HabitatType habitat_type, std::function<void()> callback,
                                const Arguments& arguments)
{
	HabitatManager::set_active_habitat(habitat_type);
	m_on_show_callback = std::move(callback);
	ScreenBase::show(arguments);
}

void ScreenHabitat::on_show_start()
{
	ScreenBase::on_show_start();
	if (HabitatManager::ActiveHabitatType() == game::HabitatType::Invalid) dismiss(UISource::InvalidState);
}

void ScreenHabitat::start_coroutines()
{
	ScreenBase::start_coroutines();
	// Checked here and not in invoke_show, which a screen that is uncovered does not pass through.
	if (HabitatType() != HabitatManager::ActiveHabitatType()) m_habitat_definition.reset();
	if (m_habitat_definition) {
		populate_widgets();
		run_show_callback();
	} else {
		start_coroutine(load_routine(), m_coroutine_load);
	}
	if (!is_enabled()) return; // The callback may have opened another screen.
	start_coroutine(first_egg_routine(), m_coroutine_first_egg);
	refresh_lucky_event();
}

void ScreenHabitat::run_show_callback()
{
	if (const auto callback = std::exchange(m_on_show_callback, nullptr)) callback();
}

void ScreenHabitat::on_dismiss_start()
{
	abandon_load_and_modes();
	ScreenBase::on_dismiss_start();
}

void ScreenHabitat::on_tombstone()
{
	abandon_load_and_modes();
	ScreenBase::on_tombstone();
}

// A hidden screen neither finishes its load nor hears the end of a drag.
void ScreenHabitat::abandon_load_and_modes()
{
	toggle_feed_mode(false);
	toggle_move_mode(false);
	close_animal_radial();
	if (!m_coroutine_load) return;
	m_coroutine_load.stop();
	m_habitat_definition.reset();
	s_is_loading = false;
	UIManager::dismiss_loading_ux();
}

void ScreenHabitat::refresh()
{
	if (m_world_object_habitat) m_world_object_habitat->refresh();
	for (const auto& socket : m_widgets_socket)
		if (socket) socket->refresh();
	wait_to_show_animal_to_feed();
}

// ---- Loading

// One step a frame, so that no frame takes long.
engine::Routine ScreenHabitat::load_routine()
{
	on_screen_habitat_load_start_event();
	s_is_loading = true;
	close_animal_radial();
	if (m_widget_habitat_complete) m_widget_habitat_complete->dismiss(/*is_tween_skipped=*/true);
	ScopedLock lock = disable_input_scoped();
	co_await engine::next_frame;

	for (const auto& socket : m_widgets_socket)
		if (socket) socket->remove_animal();
	co_await engine::next_frame;

	remove_scenery();
	co_await engine::next_frame;

	m_habitat_definition = HabitatManager::get_definition(HabitatManager::ActiveHabitatType());
	create_scenery();
	co_await engine::next_frame;

	assign_sockets_to_animals();
	co_await engine::next_frame;

	for (int32_t index = 0; index < int32_t(m_widgets_socket.size()); ++index) {
		WidgetHabitatSocket* const socket = get_widget_socket(index);
		if (!socket) continue;
		socket->populate(index);
		co_await engine::next_frame;
	}

	refresh();
	toggle_habitat_complete(true);
	co_await engine::next_frame;

	lock.release();
	s_is_loading = false;
	co_await engine::next_frame;

	m_coroutine_load.stop(); // The load is complete even if the callback covers the screen.
	run_show_callback();
	on_screen_habitat_load_complete_event();
}

void ScreenHabitat::remove_scenery()
{
	if (const auto scenery = std::exchange(m_world_object_habitat, nullptr))
		scenery->return_to_pool(/*send_to_recycling=*/true);
}

void ScreenHabitat::create_scenery()
{
	remove_scenery();
	if (!m_habitat_definition) return;
	m_world_object_habitat = ResourceManager::create<WorldObjectHabitat>(
	    m_habitat_definition->WorldObjectID(), m_attach_point_world_object.get(), /*reset_transform=*/true);
	if (m_world_object_habitat) m_world_object_habitat->object().set_active(true);
}

// ---- Sockets

WidgetHabitatSocket* ScreenHabitat::get_widget_socket(const Ptr<Animal>& animal) const
{
	for (const auto& socket : m_widgets_socket)
		if (animal && socket && socket->Animal() == animal) return socket.get();
	return nullptr;
}

WidgetHabitatSocket* ScreenHabitat::get_widget_socket(const WorldObjectAnimal* world_object) const
{
	return world_object ? get_widget_socket(world_object->Animal()) : nullptr;
}

WidgetHabitatSocket* ScreenHabitat::get_widget_socket(int32_t socket_index) const
{
	const bool is_listed = socket_index >= 0 && size_t(socket_index) < m_widgets_socket.size();
	return is_listed ? m_widgets_socket[size_t(socket_index)].get() : nullptr;
}

std::vector<WorldObjectAnimal*> ScreenHabitat::get_world_objects() const
{
	std::vector<WorldObjectAnimal*> world_objects;
	for (const auto& socket : m_widgets_socket)
		if (socket && socket->WorldObjectAnimal()) world_objects.push_back(socket->WorldObjectAnimal());
	return world_objects;
}

void ScreenHabitat::populate_widgets()
{
	assign_sockets_to_animals();
	for (int32_t index = 0; index < int32_t(m_widgets_socket.size()); ++index)
		if (WidgetHabitatSocket* const socket = get_widget_socket(index)) socket->populate(index);
	toggle_habitat_complete(HabitatManager::is_full(m_habitat_definition));
}

void ScreenHabitat::assign_sockets_to_animals()
{
	if (!m_habitat_definition) return;
	for (const Ptr<Animal>& animal : HabitatManager::get_animals(HabitatManager::ActiveHabitatType()))
		if (animal->SocketIndex() < 0 || animal->SocketIndex() >= m_habitat_definition->NumSockets())
			HabitatManager::assign_socket(animal);
}

void ScreenHabitat::dismiss_widgets()
{
	for (const auto& socket : m_widgets_socket)
		if (socket) socket->dismiss_widgets();
}

engine::Routine ScreenHabitat::socket_acquired_routine(int32_t socket_index)
{
	const ScopedLock lock = UIManager::disable_input_scoped();
	co_await engine::next_frame;
	co_await engine::after(
	    m_world_object_habitat ? m_world_object_habitat->play_tween_controller(socket_index) : 0);
	// The waits are rounded and the tween starts a frame late; an obstacle still clearing would stay.
	while (m_world_object_habitat && m_world_object_habitat->is_tween_controller_playing(socket_index))
		co_await engine::next_frame;
	refresh();
}

// ---- The celebration of a full habitat

void ScreenHabitat::toggle_habitat_complete(bool is_visible)
{
	if (!m_widget_habitat_complete) return;
	const bool is_due = is_visible && !s_is_feed_mode && !s_is_move_mode &&
	                    !m_widget_habitat_complete->is_viewed(HabitatManager::ActiveHabitatType()) &&
	                    HabitatManager::is_full(m_habitat_definition);
	if (!is_due)
		m_widget_habitat_complete->dismiss();
	else if (!m_widget_habitat_complete->IsIdle())
		m_widget_habitat_complete->show();
}

void ScreenHabitat::wait_to_toggle_habitat_complete()
{
	if (!is_enabled()) return;
	const auto toggle = [this] { toggle_habitat_complete(HabitatManager::is_full(m_habitat_definition)); };
	wait_to_call(toggle, m_wait_to_toggle_habitat_complete, UIManager::WAIT_FOR_UI_REFRESH.seconds);
}

// ---- The first egg and the balloons

engine::Routine ScreenHabitat::first_egg_routine()
{
	while (s_is_loading) co_await UIManager::WAIT_FOR_UI_REFRESH;
	create_first_egg();
}

void ScreenHabitat::create_first_egg()
{
	if (HabitatManager::get_num_animals(HabitatManager::ActiveHabitatType()) > 0) return;
	if (BoardManager::get_egg_to_hatch() || EggManager::can_hatch(BoardManager::get_egg_box())) return;
	BoardManager::create_egg(EggType::Basic_01_05, EggSource::HabitatFirstEgg);
}

void ScreenHabitat::refresh_lucky_event()
{
	if (is_enabled()) start_coroutine(lucky_event_routine(), m_coroutine_lucky_event);
}

engine::Routine ScreenHabitat::lucky_event_routine()
{
	if (!LuckyEventManager::IsActive()) co_await engine::next_frame;
	Choreography::Options options;
	co_await engine::after(LuckyEventManager::ActiveInteractionCooldownMin());
	while (LuckyEventManager::ActiveLuckyEventType() == LuckyEventType::AnimalProfit) {
		const float x =
		    engine::Random::global().range(m_flyoff_lucky_event_min_x, m_flyoff_lucky_event_max_x);
		options.BezierOptions.Start = engine::Vec3{x, m_flyoff_lucky_event_min_y, 0};
		// A paused event would release balloons without end.
		if (!LuckyEventManager::IsPaused()) FlyoffManager::show_flyoff<FlyoffLuckyEventTap>(options);
		co_await engine::after(LuckyEventManager::ActiveInteractionCooldownRandom());
	}
}

// ---- Listening

void ScreenHabitat::add_listeners()
{
	ScreenBase::add_listeners();
	listen<&Self::wait_to_toggle_habitat_complete>(Animal::on_animal_acquired_event);
	listen<&Self::on_feed_hint_listener>(Animal::on_animal_feed_goal_event);
	listen<&Self::on_feed_hint_listener>(BoardManager::on_candy_box_opened_event);
	listen<&Self::on_feed_hint_listener>(BoardManager::on_candy_merged_event);
	listen<&Self::on_feed_hint_listener>(BoardManager::on_candy_removed_event);
	listen<&Self::on_feed_hint_listener>(CandyManager::on_candy_sold_event);
	listen<&Self::on_habitat_changed_listener>(HabitatManager::on_habitat_changed_event);
	listen<&Self::on_habitat_socket_acquired_listener>(HabitatManager::on_habitat_socket_acquired_event);
	listen<&Self::refresh_lucky_event>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&Self::refresh_lucky_event>(LuckyEventManager::on_lucky_event_unpaused_event);
	listen<&Self::on_widget_animal_bubble_show_listener>(
	    WidgetAnimalBubble::on_widget_animal_bubble_show_event);
	listen<&Self::on_feed_hint_listener>(WidgetAnimalRadial::on_widget_animal_radial_dismiss_event);
	listen<&Self::on_widget_candy_drag_drop_start_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&Self::on_widget_candy_drag_drop_end_listener>(WidgetCandy::on_widget_candy_drag_drop_end_event);
	listen<&Self::on_widget_drag_drop_end_listener>(WidgetDragDrop::on_widget_drag_drop_end_event);
	listen<&Self::on_world_object_animal_click_listener>(
	    WorldObjectAnimal::on_world_object_animal_click_event);
	listen<&Self::on_world_object_animal_drag_drop_start_listener>(
	    WorldObjectAnimal::on_world_object_animal_drag_drop_start_event);
	listen<&Self::on_world_object_animal_drag_drop_end_listener>(
	    WorldObjectAnimal::on_world_object_animal_drag_drop_end_event);
}

void ScreenHabitat::on_popup_dismiss_listener(PopupBase* popup)
{
	ScreenBase::on_popup_dismiss_listener(popup);
	wait_to_show_animal_to_feed();
}

void ScreenHabitat::on_habitat_changed_listener()
{
	m_habitat_definition.reset();
	if (is_enabled() && !IsDismissInProgress()) start_coroutines();
}

void ScreenHabitat::on_habitat_socket_acquired_listener(game::HabitatType habitat_type, int32_t socket_index)
{
	if (habitat_type == HabitatType())
		start_coroutine(socket_acquired_routine(socket_index), m_coroutine_socket_acquired);
}

} // namespace game
