// WidgetHabitatSocket: the animal and its model.
#include "game/habitat_ui/habitat/widget_habitat_socket.h"

#include "game/animals/animal.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/base/layer_definitions.h"
#include "game/base/scene_helpers.h"
#include "game/enums/rarity.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_animal_radial.h"
#include "game/habitat_ui/habitat/widget_habitat_socket_overlay.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/rules/event_rules.h"
#include "game/ui/helpers/ui_helper_places.h"

namespace game {

static bool is_mode_on() { return ScreenHabitat::IsFeedMode() || ScreenHabitat::IsMoveMode(); }

// ---- Queries

game::ScreenHabitat* WidgetHabitatSocket::ScreenHabitat() const
{
	if (!s_screen_habitat) s_screen_habitat = object().in_parents<game::ScreenHabitat>();
	return s_screen_habitat.get();
}

engine::SceneObject* WidgetHabitatSocket::AttachPointUI() const
{
	return ScreenHabitat() ? ScreenHabitat()->AttachPointUI() : nullptr;
}

const WidgetBase::List<engine::SceneObject>* WidgetHabitatSocket::PathingNodes() const
{
	return ScreenHabitat() ? &ScreenHabitat()->PathingNodes() : nullptr;
}

RenderQueueTarget* WidgetHabitatSocket::RenderTarget() const
{
	return ScreenHabitat() ? ScreenHabitat()->RenderTarget() : nullptr;
}

engine::Vec3 WidgetHabitatSocket::WorldObjectScale() const
{
	return m_index < NUM_FRONT_SOCKETS ? engine::Vec3{1, 1, 1} : WORLD_OBJECT_SCALE_SMALL;
}

game::AssetBundleType WidgetHabitatSocket::AssetBundleTypeAnimal() const
{
	return m_animal ? m_animal->AssetBundleType() : game::AssetBundleType::Invalid;
}

std::string WidgetHabitatSocket::PortraitName() const { return m_animal ? m_animal->PortraitName() : ""; }
game::Rarity WidgetHabitatSocket::Rarity() const
{
	return m_animal ? m_animal->Rarity() : game::Rarity::Invalid;
}
game::WorldObjectAnimal* WidgetHabitatSocket::WorldObjectAnimal() const { return m_world_object.get(); }

const game::ResourceID* WidgetHabitatSocket::WorldObjectID() const
{
	return m_animal ? m_animal->WorldObjectID() : nullptr;
}

bool WidgetHabitatSocket::is_socket_acquired() const { return HabitatManager::is_socket_acquired(m_index); }

engine::Bounds WidgetHabitatSocket::Bounds() const
{
	return m_collider ? m_collider->bounds() : engine::Bounds{object().world_position(), {}};
}

bool WidgetHabitatSocket::is_intersecting(engine::Vec3 point) const
{
	return UIHelper::contains_2D(Area(), point.xy());
}

bool WidgetHabitatSocket::is_intersecting(const engine::Bounds& bounds) const
{
	return UIHelper::contains_2D(Area(), bounds);
}

bool WidgetHabitatSocket::is_intersecting(const game::WorldObjectAnimal* world_object) const
{
	return world_object && is_intersecting(world_object->Center());
}

// ---- Life

void WidgetHabitatSocket::on_wake()
{
	WidgetBase::on_wake();
	ScreenHabitat();
}

void WidgetHabitatSocket::on_disable()
{
	WidgetBase::on_disable();
	assign_feed_goal();
}

// ---- Filling and emptying

void WidgetHabitatSocket::populate(int32_t index)
{
	m_index = index;
	populate(HabitatManager::get_animal(index));
}

void WidgetHabitatSocket::populate(Ptr<game::Animal> animal)
{
	remove_widgets();
	// A hidden socket hears no events: meanwhile its animal may have evolved or made way for another.
	if (m_animal != animal) remove_animal();
	if (m_animal)
		load_resources();
	else
		assign_animal(animal);
	build_maturation_text();
	toggle_animal_feed_goal(/*is_visible=*/true, /*is_tween_skipped=*/true);
	if (is_mode_on()) toggle_overlay(true);
	show();
}

void WidgetHabitatSocket::assign_animal(const Ptr<game::Animal>& animal)
{
	if (!animal) return remove_animal();
	if (m_animal || !is_socket_acquired() || animal->SocketIndex() != m_index) return;
	m_animal = animal;
	remove_widgets_animal();
	load_resources();
	build_maturation_text();
	if (m_animal->FeedGoal() < 1 && object().active_in_hierarchy())
		start_coroutine(feed_goal_routine(), m_coroutine_feed_goal);
}

void WidgetHabitatSocket::load_resources()
{
	if (!object().active_in_hierarchy()) return;
	if (!m_animal) return remove_animal();
	m_resource_loader.set_owner(this);
	m_resource_loader.load();
}

void WidgetHabitatSocket::remove_animal()
{
	stop_routines();
	if (!m_animal) return;
	m_animal.reset();
	remove_widgets_animal();
	remove_world_object_animal();
	if (m_widget_overlay) m_widget_overlay->refresh();
}

// ---- The model

void WidgetHabitatSocket::set_world_object_animal(game::WorldObjectAnimal* world_object)
{
	if (!world_object) return remove_world_object_animal();
	if (world_object == m_world_object.get()) return;
	m_world_object = world_object;
	world_object->assign(m_animal);
	world_object->set_parent(this, get_render_targets(), /*reset_locals=*/true);
	remove_widgets_animal();
	toggle_animal_feed_goal(/*is_visible=*/true, /*is_tween_skipped=*/true);
	if (game::ScreenHabitat::IsFeedMode())
		toggle_overlay(true);
	else
		start_ambient_behavior();
}

void WidgetHabitatSocket::remove_world_object_animal()
{
	if (!m_world_object) return;
	remove_widgets_animal();
	// Forgotten first: pooling a model that is being dragged ends the drag, which calls this socket again.
	std::exchange(m_world_object, nullptr)->return_to_pool(/*send_to_recycling=*/true);
}

// Returns the indices of the two pathing nodes between which all animals walk; -1 means no node.
static std::pair<int32_t, int32_t> get_walking_range()
{
	const bool has_0 = HabitatManager::is_socket_acquired(0);
	const bool has_1 = HabitatManager::is_socket_acquired(1);
	const bool has_2 = HabitatManager::is_socket_acquired(2);
	if (has_1) return {0, !has_0 ? 1 : has_2 ? 3 : 2};
	if (has_0) return {1, has_2 ? 3 : 2};
	return has_2 ? std::pair{2, 3} : std::pair{-1, -1};
}

float WidgetHabitatSocket::get_pathing_node_x(int32_t node_index) const
{
	const auto* const nodes = PathingNodes();
	if (!nodes || node_index < 0 || size_t(node_index) >= nodes->size()) return 0;
	const auto& node = (*nodes)[size_t(node_index)];
	return node ? node->world_position().x : 0;
}

void WidgetHabitatSocket::refresh_world_object_animal()
{
	if (!m_world_object) return;
	const auto [lower, upper] = get_walking_range();
	m_world_object->object().set_active(true);
	m_world_object->set_layer(this, get_render_targets());
	m_world_object->set_path(object().world_position().x, get_pathing_node_x(lower),
	                         get_pathing_node_x(upper));
	m_world_object->set_Scale(WorldObjectScale());
	m_world_object->enable_dragging();
	is_mode_on() ? stop_pathing() : start_ambient_behavior();
}

void WidgetHabitatSocket::refresh_color()
{
	if (m_world_object) m_world_object->set_color(game::WorldObjectAnimal::COLOR_FILL_DEFAULT);
}

RenderQueueTargets WidgetHabitatSocket::get_render_targets() const
{
	if (m_widget_overlay) return {m_widget_overlay->RenderTarget(), RenderTarget()};
	return {RenderTarget()};
}

void WidgetHabitatSocket::set_render_targets()
{
	if (m_world_object) m_world_object->set_render_target(get_render_targets(), QueuePosition::Front);
}

// ---- What the animal does

void WidgetHabitatSocket::start_ambient_behavior()
{
	if (m_world_object && !is_mode_on() && object().active_in_hierarchy())
		m_world_object->start_ambient_behavior();
}

void WidgetHabitatSocket::wait_to_start_ambient_behavior(float delay)
{
	if (object().active_in_hierarchy())
		wait_to_call([this] { start_ambient_behavior(); }, m_wait_to_start_ambient_behavior, delay);
}

void WidgetHabitatSocket::stop_pathing()
{
	if (m_world_object) m_world_object->stop_pathing();
}

void WidgetHabitatSocket::show_animal(AnimationType animation_type)
{
	if (!m_world_object) return;
	m_world_object->object().set_active(true);
	wait_to_start_ambient_behavior(m_world_object->play_animation(animation_type));
}

void WidgetHabitatSocket::dismiss_animal()
{
	if (!m_world_object) return;
	m_world_object->object().set_active(false);
	stop_pathing();
	remove_widget_animal_bubble();
}

void WidgetHabitatSocket::path_to_center(const Callback& callback)
{
	if (!m_world_object || m_world_object.get() == game::WorldObjectAnimal::Current()) return;
	const Callback center = [this](game::WorldObjectAnimal*) { center_world_object(); };
	m_world_object->path_to_x(object().world_position().x, std::vector{center, callback});
}

void WidgetHabitatSocket::path_to_center(float start, const Callback& callback)
{
	if (!m_world_object) return;
	QuibHelper::set_x(m_world_object, start, /*is_local=*/false);
	path_to_center(callback);
}

void WidgetHabitatSocket::center_world_object()
{
	if (!m_world_object) return;
	if (m_world_object->Parent() == &object() && m_world_object->object().layer == get_layer())
		QuibHelper::set_x(m_world_object, object().world_position().x, /*is_local=*/false);
	else
		m_world_object->set_parent(this, get_render_targets(), /*reset_locals=*/true);
	m_world_object->set_Scale(WorldObjectScale());
}

void WidgetHabitatSocket::center_world_object(bool is_ambient_behavior)
{
	center_world_object();
	if (is_ambient_behavior) start_ambient_behavior();
}

// ---- Listening

void WidgetHabitatSocket::add_listeners()
{
	WidgetBase::add_listeners();
	using Model = game::WorldObjectAnimal;
	listen<&Self::on_animal_feed_listener>(game::Animal::on_animal_feed_event);
	listen<&Self::on_animal_feed_goal_listener>(game::Animal::on_animal_feed_goal_event);
	listen<&Self::on_animal_maturation_listener>(game::Animal::on_animal_maturation_event);
	listen<&Self::on_animal_profit_changed_listener>(game::Animal::on_animal_profit_changed_event);
	listen<&Self::on_animal_socket_changed_listener>(game::Animal::on_animal_socket_changed_event);
	listen<&Self::refresh>(HabitatManager::on_habitat_socket_acquired_event);
	listen<&Self::on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&Self::on_feed_mode_listener>(game::ScreenHabitat::on_screen_habitat_feed_mode_event);
	listen<&Self::on_move_mode_listener>(game::ScreenHabitat::on_screen_habitat_move_mode_event);
	listen<&Self::on_widget_animal_radial_dismiss_listener>(
	    WidgetAnimalRadial::on_widget_animal_radial_dismiss_event);
	listen<&Self::on_widget_animal_radial_show_listener>(
	    WidgetAnimalRadial::on_widget_animal_radial_show_event);
	listen<&Self::on_drag_drop_start_listener>(Model::on_world_object_animal_drag_drop_start_event);
	listen<&Self::on_drag_drop_end_listener>(Model::on_world_object_animal_drag_drop_end_event);
	listen<&Self::on_pathing_complete_listener>(Model::on_world_object_animal_pathing_complete_event);
}

void WidgetHabitatSocket::on_animal_socket_changed_listener(const Ptr<game::Animal>& animal)
{
	// The event is raised for the animals of every habitat, and all habitats use the same indices.
	const bool belongs_here =
	    animal->SocketIndex() == m_index && animal->HabitatType() == HabitatManager::ActiveHabitatType();
	if (belongs_here)
		assign_animal(animal);
	else if (animal == m_animal)
		remove_animal();
}

void WidgetHabitatSocket::on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event)
{
	if (m_world_object && lucky_event && EnumHelper::is_animal(lucky_event->LuckyEventType()))
		wait_to_start_ambient_behavior(m_world_object->play_animation(AnimationType::Celebrate));
}

void WidgetHabitatSocket::on_move_mode_listener(bool is_on)
{
	toggle_overlay(is_on);
	is_on ? remove_widget_animal_bubble() : start_ambient_behavior();
}

void WidgetHabitatSocket::on_widget_animal_radial_dismiss_listener()
{
	if (m_world_object)
		for (engine::SceneObject* const each : m_world_object->object().subtree())
			each->layer = LayerDefinitions::World();
	start_ambient_behavior();
}

void WidgetHabitatSocket::on_widget_animal_radial_show_listener()
{
	stop_pathing();
	toggle_overlay(false);
}

void WidgetHabitatSocket::on_drag_drop_start_listener(game::WorldObjectAnimal* world_object)
{
	if (world_object == m_world_object.get())
		toggle_animal_feed_goal(/*is_visible=*/false, /*is_tween_skipped=*/true);
}

// An overlay that accepts the drop cancels this return to the socket.
void WidgetHabitatSocket::on_drag_drop_end_listener(game::WorldObjectAnimal* world_object)
{
	if (!world_object || world_object != m_world_object.get()) return;
	world_object->wait_to_center([this] {
		center_world_object(/*is_ambient_behavior=*/true);
		SoundManager::play_sound(SoundType::EventAnimalSocket, /*delay=*/0, /*pitch=*/1);
	});
	toggle_animal_feed_goal(/*is_visible=*/true, /*is_tween_skipped=*/true);
}

void WidgetHabitatSocket::on_pathing_complete_listener(game::WorldObjectAnimal* world_object)
{
	if (m_world_object && world_object != m_world_object.get()) m_world_object->evaluate_position();
}

} // namespace game
