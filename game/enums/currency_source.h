// Why a balance changed.
#pragma once

#include "engine/values/enum.h"

namespace game {

// Tells apart the reasons for a balance change, down to the single product, video or offerwall
// placement. Only Invalid has an explicit number; the rest count up from Achievement = 0, so a
// member's value is its place in the list. Inserting a source between AnimalAcquisition (1) and
// AnimalFeed (2) would move AnimalFeed to 3 and shift everything after it, and a number kept from
// before would then name a different source. Names shared with other enumerations don't share
// values: DailyReward is 7 here but 4010700 in RewardSource, so convert by member, not by cast.
ENUM(CurrencySource, Invalid = -1, Achievement, AnimalAcquisition, AnimalFeed, AnimalUnlock, CandySold,
     CloudPatch, CloudSaveResolution, DailyReward, Debug, EggDonation, EggHatch, EggPoint, EggPointReset,
     Facebook, Festival, FortuneWheel, HabitatPoint, HabitatPointReset, IAP, IAPEntitlement, IAPSubscription,
     IronSource, LevelUpPlayer, LuckyEvent, MergeCombo, Notifications, ObjectiveSkipped, Patch, Perk,
     ProductAnimal, ProductAnimalEvolve, ProductAnimalGacha, ProductCandy, ProductCandyUpgrade,
     ProductCurrencySoft, ProductCurrencySoftExchange, ProductCurrencyTreat, ProductEgg, ProductEggAccelerate,
     ProductEggHybrid, ProductFestivalRewardBundle, ProductFestivalVideo, ProductFortuneWheel, ProductHabitat,
     ProductHabitatSocket, ProductInterstitial, ProductLuckyEvent, ProductPack, ProductPerk,
     ProductProfitMultiplier, ProductQuestRefresh, ProductQuestSkip, ProductRefund, ProductRewardBundle,
     ProductTokenFortuneWheel, ProductTokenGacha, ProductWelcomeBack, Profit, ProfitBoost,
     ProfitBoostUpgradeDuration, ProfitBoostUpgradeMultiplier, PushNotification, PushNotificationRefund,
     Quest, QuestRefresh, QuestSkip, ReturnToPlayer, RewardKey, TapjoyDebug, TapjoyMenu,
     TapjoyNotEnoughCurrencySoft, TapjoyPopup, TapjoyShop, TapjoyToast, TapjoyTutorial, Tournament, Tutorial,
     UnitTest, VersionUpdated, VideoCandyBoxUpgrade, VideoEggAccelerate, VideoEvent, VideoExchange,
     VideoFestival, VideoFestivalObjective, VideoFestivalRewardBundle, VideoFortuneWheel, VideoFreeCandy,
     VideoIncent, VideoLuckyEvent, VideoNotEnoughCurrencyPremium, VideoNotEnoughCurrencySoft,
     VideoOfflineProfit, VideoProductCandyUpgrade, VideoProfitBoost, VideoShop, VideoTutorial, VideoVIP,
     VideoWelcomeBack, VIP)

} // namespace game
