// What a designer says of one kind of egg.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/egg_type.h"

namespace game {

class EggDefinition : public DefinitionBase {
	RECORD(EggDefinition, DefinitionBase)
	FIELDS(m_egg_type)

	game::EggType EggType() const { return m_egg_type; }

private:
	game::EggType m_egg_type = game::EggType::Invalid;
};

} // namespace game
