// What created a quest.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(QuestSource, Invalid = -1, Debug, QuestManager, Refresh, UnitTest)

} // namespace game
