// One piece of a festival's look: a sprite, a texture or a template.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/decoration_type.h"
#include "game/resources/resource_id.h"
#include "game/util/ptr.h"

namespace game {

// A sprite name takes precedence over the resource. A resource that is not a texture is a template.
class DecorationDefinition : public DefinitionBase {
	RECORD(DecorationDefinition, DefinitionBase)
	FIELDS(m_decoration_type, m_sprite_name, m_resource_id)

	game::DecorationType DecorationType() const { return m_decoration_type; }
	const std::string& SpriteName() const { return m_sprite_name; }
	const Ptr<game::ResourceID>& ResourceID() const { return m_resource_id; } // may be null
	bool IsSprite() const { return !m_sprite_name.empty(); }
	bool IsTexture() const { return m_resource_id && m_resource_id->IsTexture(); }
	std::string FilePath() const { return m_resource_id ? m_resource_id->FilePath() : ""; }

private:
	game::DecorationType m_decoration_type = game::DecorationType::Invalid;
	std::string m_sprite_name;
	Ptr<game::ResourceID> m_resource_id;
};

} // namespace game
