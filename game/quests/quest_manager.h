// The tasks of the day.
#pragma once

#include "game/base/manager_singleton.h"

namespace game {

class QuestManager : public ManagerSingleton<QuestManager> {
	COMPONENT(QuestManager, ManagerSingleton<QuestManager>)
	static void setup() {}
	static void localize_strings() {}
	static void refresh() {}
};

} // namespace game
