#include "game/habitat_ui/habitat/widget_habitat_socket_info.h"

#include "engine/content/texts.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/habitat_ui/world/world_object_habitat.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

void WidgetHabitatSocketInfo::populate(game::HabitatType habitat_type)
{
	if (!HabitatManager::is_socket_valid(habitat_type, m_socket_index)) return dismiss();
	m_habitat_type = habitat_type;
	UIHelper::set_loc(m_label_requirement, "LABEL_SOCKET_REQUIREMENT");
	show();
}

void WidgetHabitatSocketInfo::refresh()
{
	WidgetBase::refresh();
	const bool is_acquirable = HabitatManager::is_socket_acquirable(m_habitat_type, m_socket_index);
	if (m_display_acquireable) m_display_acquireable->set_active(is_acquirable);
	if (m_widget_button_acquire_socket) m_widget_button_acquire_socket->object().set_active(is_acquirable);
	if (m_display_locked)
		m_display_locked->set_active(HabitatManager::is_socket_locked(m_habitat_type, m_socket_index));
}

void WidgetHabitatSocketInfo::acquire_socket()
{
	if (HabitatManager::is_socket_locked(m_habitat_type, m_socket_index))
		return show_flyoff_text(engine::Texts::get("LABEL_SOCKET_LOCKED"), SceneNode(m_flyoff_origin_locked));
	if (!HabitatManager::is_socket_acquirable(m_habitat_type, m_socket_index)) return;
	if (m_widget_button_acquire_socket) m_widget_button_acquire_socket->object().set_active(false);
	HabitatManager::acquire_socket(m_habitat_type, m_socket_index);
}

void WidgetHabitatSocketInfo::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetHabitatSocketInfo::on_obstacle_click_listener>(
	    WorldObjectHabitat::on_world_object_habitat_obstacle_click_event);
}

void WidgetHabitatSocketInfo::on_obstacle_click_listener(game::HabitatType habitat_type, int32_t socket_index)
{
	if (habitat_type == m_habitat_type && socket_index == m_socket_index) acquire_socket();
}

} // namespace game
