/*
 * Clears leftovers on waking in two steps: children of this object that are not listed containers
 * are destroyed, then the listed containers are emptied.
 */
#include "game/base/temp_object_containers.h"

#include "framework/runtime/scene/component_extensions.h"

#include <algorithm>

namespace game {

void TempObjectContainers::on_wake()
{
	for (const auto& child : object().children())
		if (std::ranges::find(m_manager_containers, engine::Ref(child.get())) == m_manager_containers.end())
			child->destroy();
	// This object may itself be listed; emptying it would destroy the containers among its
	// children.
	for (const auto& container : m_manager_containers)
		if (container && container.get() != &object())
			hadrix::ComponentExtensions::destroy_children(container.get());
}

} // namespace game
