// The festivals, as the schedule names them.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Identifies each festival by a number whose last two digits repeat the suffix of its name, as in
// EggDuration_07 = 50704507. The leading digits can differ within a family: AnimalEvolution_01 is
// 11505501 but AnimalEvolution_03 is 11405503, so one can't be computed from the other.
ENUM(FestivalType, Invalid = -1, AnimalEvolution_01 = 11505501, AnimalEvolution_03 = 11405503,
     AnimalGacha_03 = 11407503, ChimpawElectric_05 = 30805505, Dragon_03 = 41822203,
     EggDuration_01 = 50704501, EggDuration_03 = 50704503, EggDuration_05 = 50704505,
     EggDuration_07 = 50704507, EggDuration_10 = 50704510, EggHybrid_05 = 50708505,
     FortuneWheel_01 = 61523501, GirapirGemstone_05 = 70907505, IceAge_10 = 90301510,
     LegendaryBirds_07 = 120502507, LegendaryDogs_07 = 120504507, LegendaryHorses_07 = 120508507,
     LoribexLightning_05 = 121512505, Mythic_10 = 132522210, WolpirAzure_05 = 231501505,
     Zodiac_10 = 261522210, Global = 999999999)

} // namespace game
