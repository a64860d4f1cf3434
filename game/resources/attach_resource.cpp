/*
 * Empties a parent, creates a resource below it and gives the whole new subtree the parent's
 * layer.
 */
#include "game/resources/attach_resource.h"

#include "framework/runtime/scene/component_extensions.h"
#include "game/resources/resource_manager.h"

namespace game::QuibHelper {

engine::SceneObject* attach_resource(const ResourceID& resource_id, SceneNode parent)
{
	if (!resource_id.IsValidated() || !parent) return nullptr;
	hadrix::ComponentExtensions::destroy_children(parent.get());
	engine::SceneObject* const made =
	    ResourceManager::create(resource_id, parent.get(), /*reset_transform=*/true);
	// The old children have been given up by now, so a failed creation leaves the parent empty.
	if (!made) return nullptr;
	for (engine::SceneObject* const object : made->subtree()) object->layer = parent->layer;
	return made;
}

} // namespace game::QuibHelper
