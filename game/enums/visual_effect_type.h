// The visual effects. Authored data stores the numbers.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Numbers the effects explicitly, with two families whose values follow their names. A merge combo
// is 13030000 plus its count, so MergeCombo_07 is 13030007; members exist only for 2 to 11, and a
// count outside that range gives a value with no member. An opened egg box is 5021500 plus the two
// parts of its name as digits, so EggBoxOpened_02_05 is 5021525, with the same pairs as the Basic
// members of EggType. The habitat effects share names with HabitatType but not values:
// DesertCactus is 8040200 here and 4050322 there.
ENUM(VisualEffectType, Invalid = -1, AnimalAffection = 1010000, AnimalFeed = 1063333,
     AnimalFeedBoost = 1063366, AnimalMoveCommit = 1130300, BalloonPop_Blue = 2160212,
     BalloonPop_Red = 2161805, BalloonPop_Yellow = 2162505, BoardSocketNew = 2151901, CandyBoxLand = 3010222,
     CandyBoxOpened = 3010233, CandyBoxOpenedReplacement = 3010236, CandyLand = 3011200,
     CandyMerged = 3011322, CandyMergedAuto = 3011326, CurrencyBoxLand = 3210222, CurrencyBoxOpened = 3210266,
     EggBoxLand = 5021200, EggBoxLandHybrid = 5021208, EggBoxOpened_01_02 = 5021512,
     EggBoxOpened_01_03 = 5021513, EggBoxOpened_01_05 = 5021515, EggBoxOpened_02_05 = 5021525,
     EggBoxOpened_03_05 = 5021535, EggLand = 5071222, EggLandHybrid = 5071233, Fireworks = 6090000,
     HabitatDesertCactus = 8040200, HabitatForestAutumn = 8060100, HabitatGrasslandMeadow = 8071300,
     HabitatIceBlue = 8090200, HabitatJungleAmazon = 8100100, HabitatMountainPurple = 8131600,
     HabitatSavannahTree = 8192000, HabitatTundraDusk = 8200400, HabitatUnlocked = 8210000,
     IncubationStart = 9190000, LightRays = 12180000, LuckyEventBoxLand = 12210522,
     LuckyEventBoxOpened = 12210566, MaturationLong = 13011200, MaturationMedium = 13011300,
     MaturationShort = 13011900, MaturationConstant = 13010300, MaturationLuckyEvent = 13011205,
     MergeCombo_02 = 13030002, MergeCombo_03 = 13030003, MergeCombo_04 = 13030004, MergeCombo_05 = 13030005,
     MergeCombo_06 = 13030006, MergeCombo_07 = 13030007, MergeCombo_08 = 13030008, MergeCombo_09 = 13030009,
     MergeCombo_10 = 13030010, MergeCombo_11 = 13030011, PerkActivateSplit = 16011900,
     PerkActivateVertical = 16012200, StarExplosion = 19050000, TapAnimal = 20010000, TapInterface = 20090000,
     Upgrade = 21160000)

} // namespace game
