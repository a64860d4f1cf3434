// Base class of pooled objects created from templates: screens, widgets, animals, effects.
#pragma once

#include "game/base/validation_behavior.h"
#include "game/resources/resource_id.h"

namespace game {

class ResourceBase : public ValidationBehavior {
	COMPONENT(ResourceBase, ValidationBehavior)
	FIELDS(m_resource_id)

	const game::ResourceID& ResourceID() const { return m_resource_id; } // identifies its template
	game::AssetBundleType AssetBundleType() const { return m_resource_id.AssetBundleType(); }
	const std::string& ResourceFilePath() const { return m_resource_id.FilePath(); } // the key of its pool

	// Overrides reset their own state and then call the base. With `send_to_recycling` the object is also
	// detached from its parent.
	virtual void return_to_pool(bool send_to_recycling);
	// Called on a UI element or widget when a resource is attached below it.
	virtual void on_resource_attached(engine::SceneObject& /*resource*/) {}

protected:
	friend class ResourceManager; // sets m_resource_id
	game::ResourceID m_resource_id;
};

} // namespace game
