// More room on the board.
#pragma once

#include "game/base/definition_base.h"

namespace game {

class RewardDefinitionBoardSocket : public DefinitionBase {
	RECORD(RewardDefinitionBoardSocket, DefinitionBase)
	FIELDS(m_amount)

	int32_t Amount() const { return m_amount; }

private:
	int32_t m_amount = 0;
};

} // namespace game
