// The scenery of one habitat.
#pragma once

#include "engine/core/event.h"
#include "game/enums/habitat_type.h"
#include "game/habitat_ui/world/world_object_base.h"

namespace game {

class TweenController;

// Besides its looks it has the nodes between which animals walk, and an obstacle over each of the first three
// sockets until that is acquired.
class WorldObjectHabitat : public WorldObjectBase {
	COMPONENT(WorldObjectHabitat, WorldObjectBase)
	FIELDS(m_tween_controllers, m_habitat_type, m_attach_point_aux, m_obstacles, m_pathing_nodes)
	ACTIONS(on_obstacle_00_click, on_obstacle_01_click, on_obstacle_02_click)

	using Nodes = std::vector<engine::Ref<engine::SceneObject>>;

	static inline engine::Event<game::HabitatType, int32_t /*socket index*/>
	    on_world_object_habitat_obstacle_click_event;

	game::HabitatType HabitatType() const { return m_habitat_type; }
	const Nodes& PathingNodes() const { return m_pathing_nodes; } // From left to right.
	engine::SceneObject* AttachPointAux() const { return m_attach_point_aux.get(); }

	void refresh() override;
	// Plays the animation that clears the socket's obstacle. Returns its seconds, or 0 if there is none.
	float play_tween_controller(int32_t socket_index);
	bool is_tween_controller_playing(int32_t socket_index) const;

	void on_obstacle_00_click() { on_world_object_habitat_obstacle_click_event(m_habitat_type, 0); }
	void on_obstacle_01_click() { on_world_object_habitat_obstacle_click_event(m_habitat_type, 1); }
	void on_obstacle_02_click() { on_world_object_habitat_obstacle_click_event(m_habitat_type, 2); }

private:
	std::vector<engine::Ref<TweenController>> m_tween_controllers; // By socket index; may have gaps.
	game::HabitatType m_habitat_type = game::HabitatType::Invalid;
	engine::Ref<engine::SceneObject> m_attach_point_aux;
	Nodes m_obstacles; // By socket index.
	Nodes m_pathing_nodes;
};

} // namespace game
