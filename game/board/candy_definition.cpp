#include "game/board/candy_definition.h"

#include "engine/content/texts.h"

namespace game {

std::string CandyDefinition::DisplayName() const { return engine::Texts::get(m_display_name); }

} // namespace game
