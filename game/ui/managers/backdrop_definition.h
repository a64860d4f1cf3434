// The opacity and depth of the dimmer behind one kind of interface piece.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/backdrop_type.h"

namespace game {

class BackdropDefinition : public DefinitionBase {
	RECORD(BackdropDefinition, DefinitionBase)
	FIELDS(m_backdrop_type, m_alpha, m_depth)

	game::BackdropType BackdropType() const { return m_backdrop_type; }
	float Alpha() const { return m_alpha; }
	int32_t Depth() const { return m_depth; } // of the dimmer's panel
	std::string DisplayName() const override { return std::string(engine::name_of(m_backdrop_type)); }

private:
	game::BackdropType m_backdrop_type = game::BackdropType::Invalid;
	float m_alpha = 0;
	int32_t m_depth = 0;
};

} // namespace game
