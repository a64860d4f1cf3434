// Destroys temporary objects left in the authored scene, before the managers fill their containers.
#pragma once

#include "engine/objects/scene_object.h"

namespace game {

class TempObjectContainers : public engine::Component {
	COMPONENT(TempObjectContainers, engine::Component)
	FIELDS(m_manager_containers)

protected:
	void on_wake() override;

private:
	std::vector<engine::Ref<engine::SceneObject>> m_manager_containers; // emptied, but not destroyed
};

} // namespace game
