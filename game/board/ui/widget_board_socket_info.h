// Stands for a reward of more sockets on the board.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace game {

class RewardBoardSocket;
class RewardDefinitionBoardSocket;

class WidgetBoardSocketInfo : public WidgetBase {
	COMPONENT(WidgetBoardSocketInfo, WidgetBase)

	void populate(const Ptr<RewardBoardSocket>& reward) { reward ? show() : dismiss(); }
	void populate(const Ptr<RewardDefinitionBoardSocket>& definition) { definition ? show() : dismiss(); }
};

} // namespace game
