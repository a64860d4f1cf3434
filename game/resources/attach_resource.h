// Fills a scene object with a new instance of a resource.
#pragma once

#include "game/base/scene_helpers.h"

namespace game {

class ResourceID;

namespace QuibHelper {

// Replaces the parent's children with an instance of the resource, on the parent's layer. Returns null and
// changes nothing when the parent is null or the id is not validated.
engine::SceneObject* attach_resource(const ResourceID& resource_id, SceneNode parent);

} // namespace QuibHelper
} // namespace game
