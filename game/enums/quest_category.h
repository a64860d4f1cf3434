// The groups of quests.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(QuestCategory, Invalid = -1, Egg = 50100, EggStory = 50110, Festival = 60555, Standard = 192000,
     Story = 192200, VideoEvent = 220905)

} // namespace game
