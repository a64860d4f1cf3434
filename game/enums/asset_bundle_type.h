// The downloadable content bundles; Invalid means built-in content.
#pragma once

#include "engine/values/enum.h"

namespace game {

ENUM(AssetBundleType, Invalid = -1, Animals_00 = 1140900, Animals_01 = 1140901, Animals_02 = 1140902,
     Festivals_00 = 6050301, Habitats_00 = 8010200, Habitats_01 = 8010201, Habitats_02 = 8010202,
     ProductPack_00 = 16181500)

} // namespace game
