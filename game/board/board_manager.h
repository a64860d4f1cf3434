// The board on which candies are merged.
#pragma once

#include "engine/core/event.h"
#include "game/app/manager_singleton.h"

namespace game {

class BoardManager : public ManagerSingleton<BoardManager> {
	COMPONENT(BoardManager, ManagerSingleton<BoardManager>)
	static void setup() {}
	static inline engine::Event<> on_egg_box_created_event;
	static inline engine::Event<> on_egg_created_event;
};

} // namespace game
