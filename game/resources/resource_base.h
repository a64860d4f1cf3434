// Base of all that is made from a template and goes back to its pool: screens, widgets, animals, effects.
#pragma once

#include "game/base/validation_behavior.h"
#include "game/resources/resource_id.h"

namespace game {

class ResourceBase : public ValidationBehavior {
	COMPONENT(ResourceBase, ValidationBehavior)
	FIELDS(m_resource_id)

	const game::ResourceID& ResourceID() const { return m_resource_id; } // of the template it stands on
	game::AssetBundleType AssetBundleType() const { return m_resource_id.AssetBundleType(); }
	const std::string& ResourceFilePath() const { return m_resource_id.FilePath(); } // names its pool

	// Who overrides it puts its own state back and then calls the base. Sent to recycling, it also leaves its
	// parent.
	virtual void return_to_pool(bool send_to_recycling);
	// An interface piece or widget hears of what was put below it.
	virtual void on_resource_attached(engine::SceneObject& /*resource*/) {}

protected:
	friend class ResourceManager; // which names the template
	game::ResourceID m_resource_id;
};

} // namespace game
