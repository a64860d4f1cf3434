// The sounds of the interface and the music. Authored data stores the numbers.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Groups the sounds by number as well as by prefix: Event members lie between 50107030 and
// 51800004, Flyoff between 60302050 and 60705000, Music between 130508000 and 131300000, and UI
// from 210104000 upwards. Numbered variants are consecutive, so EventReward_03 is 51800000 + 3 and
// UIButtonAccept_02 is 210266250 + 2. Because data refers to a sound by value, a member may move
// within the list, but changing its number would leave existing data pointing at no sound or at a
// different one. A new sound needs a value that isn't taken.
ENUM(SoundType, Invalid = -1, EventAnimalGachaCollect = 50107030, EventAnimalGachaReveal = 50107180,
     EventAnimalGachaSpin = 50107190, EventAnimalGachaTapToReveal = 50107200, EventAnimalReward = 50118500,
     EventAnimalSocket = 50119000, EventBoardObjectSwap = 50215190, EventEggHatch = 50508000,
     EventEggIncubation = 50509000, EventEggSocket = 50519000, EventFortuneWheelSpin = 50623190,
     EventHabitatUnlock = 50816000, EventLuckyAppear = 51201000, EventLuckyCollect = 51203000,
     EventLuckyFlyoff = 51206000, EventLuckyOpen = 51215000, EventParticleBurst = 51602000,
     EventParticleIdle = 51609000, EventProductPurchase = 51616000, EventReward_00 = 51800000,
     EventReward_01 = 51800001, EventReward_02 = 51800002, EventReward_03 = 51800003,
     EventReward_04 = 51800004, FlyoffCandyBoxEnd = 60302050, FlyoffCurrencyGeneralEnd = 60307050,
     FlyoffCurrencyPremiumEnd = 60316050, FlyoffEggBoxEnd = 60502050, FlyoffGeneralEnd = 60705000,
     MusicEggHatch = 130508000, MusicGachaBronze = 130702000, MusicGachaSilver = 130719000,
     MusicMap = 131300000, UIAnimalDrag = 210104000, UIAnimalEat = 210105000, UIAnimalReveal = 210118000,
     UIAnimalToCollection = 210120030, UIButtonAccept_00 = 210266250, UIButtonAccept_01 = 210266251,
     UIButtonAccept_02 = 210266252, UIButtonAccept_03 = 210266253, UIButtonDismiss = 210266500,
     UIButtonUnavailable = 210266750, UICandyBoxOpen = 210302150, UICandyDrag = 210304000,
     UICandyMerge = 210313000, UICheckBoxSlam = 210302190, UICurrencyBoxOpen = 210321022,
     UIEggBoxOpen = 210502150, UIEggReadyToHatch = 210518200, UILuckyEventBoxOpen = 211205222,
     UIPopupShow = 211619000, UIQuestComplete = 211705030, UIQuestNew = 211705140, UITap = 212000000,
     UIToastShow = 212019000)

} // namespace game
