#include "game/habitat_ui/habitat/widget_animal_radial.h"

#include "game/animals/animal.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/tutorials/hints/widget_hint.h"
#include "game/tutorials/tutorial_base.h"
#include "game/ui/managers/screen_manager.h"

#include <algorithm>

namespace game {

void WidgetAnimalRadial::on_show_start()
{
	WidgetAnimalOverlay::on_show_start();
	if (!m_world_object) return dismiss(/*is_tween_skipped=*/true);
	if (m_display_background) m_display_background->set_active(true);
	if (m_widget_animal_info) m_widget_animal_info->populate(Animal());
	m_world_object->play_animation(AnimationType::Affection);
	on_widget_animal_radial_show_event(this);
}

void WidgetAnimalRadial::on_dismiss_start()
{
	WidgetAnimalOverlay::on_dismiss_start();
	if (m_display_background) m_display_background->set_active(false);
	on_widget_animal_radial_dismiss_event(this);
}

void WidgetAnimalRadial::on_info_click()
{
	if (IsDismissInProgress()) return;
	ScreenManager::show<ScreenAnimalInfo>({Animal(), UISource::WidgetAnimalRadialButtonInfo});
	dismiss();
}

// The limits are those of the view, not of the window, which may have borders beside the view.
void WidgetAnimalRadial::update_position()
{
	WidgetAnimalOverlay::update_position();
	if (SocketIndex() >= WidgetHabitatSocket::NUM_FRONT_SOCKETS)
		object().set_position(object().position() + m_offset_back_row);
	const engine::Camera camera = get_ui_camera();
	engine::Vec3 seen = camera.world_to_view(object().world_position());
	const float limit = engine::View::WIDTH * std::max(0.f, 0.5f - m_screen_padding);
	if (std::abs(seen.x) <= limit) return;
	seen.x = std::clamp(seen.x, -limit, limit);
	object().set_world_position(camera.view_to_world(seen));
}

void WidgetAnimalRadial::add_listeners()
{
	WidgetAnimalOverlay::add_listeners();
	listen<&Self::on_dismiss_click>(BoardManager::on_candy_box_created_event);
	listen<&Self::on_dismiss_click>(BoardManager::on_candy_created_event);
	listen<&Self::on_dismiss_click>(BoardManager::on_egg_box_created_event);
	listen<&Self::on_dismiss_click>(BoardManager::on_egg_created_event);
	listen<&Self::on_dismiss_click>(ScreenHabitat::on_screen_habitat_feed_mode_event);
	listen<&Self::on_dismiss_click>(ScreenHabitat::on_screen_habitat_move_mode_event);
	listen<&Self::on_dismiss_click>(TutorialBase::on_tutorial_show_event);
	listen<&Self::on_dismiss_click>(WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&Self::on_dismiss_click>(WidgetHint::on_widget_hint_show_event);
	listen<&Self::on_widget_animal_radial_show_listener>(on_widget_animal_radial_show_event);
}

void WidgetAnimalRadial::on_widget_animal_radial_show_listener(WidgetAnimalRadial* radial)
{
	if (radial != this) dismiss();
}

} // namespace game
