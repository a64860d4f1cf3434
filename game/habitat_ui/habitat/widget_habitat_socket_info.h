// A panel that offers one socket of a habitat, or says that it is locked.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/ui/base/widget_base.h"

namespace game {

// No shipped screen holds one, because all sockets count as acquired.
class WidgetHabitatSocketInfo : public WidgetBase {
	COMPONENT(WidgetHabitatSocketInfo, WidgetBase)
	FIELDS(m_socket_index, m_display_acquireable, m_display_locked, m_label_requirement,
	       m_flyoff_origin_locked, m_widget_button_acquire_socket)
	ACTIONS(on_acquire_socket_click)

	int32_t SocketIndex() const { return m_socket_index; }
	game::HabitatType HabitatType() const { return m_habitat_type; }

	void populate(game::HabitatType habitat_type); // Dismisses it if the habitat has no such socket.
	void refresh() override;
	void acquire_socket();
	void on_acquire_socket_click() { acquire_socket(); }

protected:
	void add_listeners() override;

private:
	void on_obstacle_click_listener(game::HabitatType habitat_type, int32_t socket_index);

	int32_t m_socket_index = 0;
	engine::Ref<engine::SceneObject> m_display_acquireable;
	engine::Ref<engine::SceneObject> m_display_locked;
	Label m_label_requirement;
	engine::Ref<engine::SceneObject> m_flyoff_origin_locked;
	engine::Ref<WidgetButton> m_widget_button_acquire_socket;

	game::HabitatType m_habitat_type = game::HabitatType::Invalid;
};

} // namespace game
