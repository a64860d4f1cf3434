// Clears what was left in the scene for trying things out, before anybody fills the containers.
#pragma once

#include "engine/core/scene_object.h"

namespace game {

class TempObjectContainers : public engine::Component {
	COMPONENT(TempObjectContainers, engine::Component)
	FIELDS(m_manager_containers)

protected:
	void on_wake() override;

private:
	std::vector<engine::Ref<engine::SceneObject>> m_manager_containers; // these stay, empty
};

} // namespace game
