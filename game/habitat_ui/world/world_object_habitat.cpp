#include "game/habitat_ui/world/world_object_habitat.h"

#include "game/animals/habitats/habitat_manager.h"
#include "game/fx/animation/tween_controller.h"

namespace game {

template<class T> static T* entry_at(const std::vector<engine::Ref<T>>& list, int32_t index)
{
	return index >= 0 && size_t(index) < list.size() ? list[size_t(index)].get() : nullptr;
}

void WorldObjectHabitat::refresh()
{
	for (int32_t index = 0; index < int32_t(m_obstacles.size()); ++index) {
		engine::SceneObject* const obstacle = entry_at(m_obstacles, index);
		if (obstacle && !is_tween_controller_playing(index))
			obstacle->set_active(!HabitatManager::is_socket_acquired(m_habitat_type, index));
	}
}

float WorldObjectHabitat::play_tween_controller(int32_t socket_index)
{
	TweenController* const controller = entry_at(m_tween_controllers, socket_index);
	engine::SceneObject* const obstacle = entry_at(m_obstacles, socket_index);
	if (!controller || !obstacle) return 0;
	obstacle->set_active(true);
	return controller->play();
}

bool WorldObjectHabitat::is_tween_controller_playing(int32_t socket_index) const
{
	const TweenController* const controller = entry_at(m_tween_controllers, socket_index);
	return controller && controller->is_playing();
}

} // namespace game
