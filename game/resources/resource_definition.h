// A definition that stands for a resource.
#pragma once

#include "game/base/definition_base.h"
#include "game/resources/resource_id.h"

namespace game {

class ResourceDefinition : public DefinitionBase {
	RECORD(ResourceDefinition, DefinitionBase)
	FIELDS(m_resource_id)

	const game::ResourceID& ResourceID() const { return m_resource_id; }
	int32_t SortOrder() const override { return 0; }

protected:
	game::ResourceID m_resource_id;
};

} // namespace game
