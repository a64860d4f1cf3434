// How a candy or candy box came to be.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(CandySource, Invalid = -1, CloudPatch, Debug, Default, Dequeue, Enqueue, LuckyEvent, LuckyEventCandyRush,
     Merge, Offline, QuickBuy, Product, ProductUpgradeAccept, ProductUpgradeDecline, Random, Replacement,
     ReturnToPlayer, Reward, Swap, Tutorial, TutorialBox, UnitTest, Video, VideoUpgradeAccept,
     VideoUpgradeDecline, VideoUpgradeProduct, VideoUpgradeQuickBuy)

} // namespace game
