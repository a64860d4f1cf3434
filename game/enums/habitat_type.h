// The habitats.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the habitats so that the leading digits agree with HabitatCategory: DesertCactus 4050322
// / 1000000 gives 4, as does Desert 40005 / 10000, and TundraDusk and Tundra both give 20.
// PortalToXYZ, ComingSoon and Global match no landscape this way.
ENUM(HabitatType, Invalid = -1, DesertAncient = 4050211, DesertCactus = 4050322, DesertMythological = 4051366,
     ForestAutumn = 6150111, ForestFantasy = 6151622, ForestForbidden = 6151633, GrasslandFlying = 7180633,
     GrasslandMeadow = 7181333, GrasslandWolf = 7182333, IceArctic = 9030133, IceBlue = 9030205,
     JungleAmazon = 10210122, JungleHybrid = 10210866, JungleTreeTop = 10212066, MountainDragon = 13150433,
     MountainPurple = 13151666, SavannahLost = 19011266, SavannahTree = 19012066, TundraDusk = 20210466,
     TundraLegends = 20211266, PortalToXYZ = 88888888, ComingSoon = 99999999, Global = 999999999)

} // namespace game
