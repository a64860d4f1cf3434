#include "game/ui/managers/ui_template_manager.h"

#include "engine/content/templates.h"
#include "engine/core/log.h"
#include "engine/objects/scene_object.h"
#include "game/ui/managers/spare_templates.h"

#include <algorithm>
#include <set>

namespace game {

static constexpr std::string_view CLASS_NAMES[] = {
    // Flyoffs
    "FlyoffAnimalInfo",
    "FlyoffCandy",
    "FlyoffCandyBox",
    "FlyoffCandyBoxQueue",
    "FlyoffCandyProduct",
    "FlyoffCandyQueue",
    "FlyoffCandyQuickBuy",
    "FlyoffCandyUpgrade",
    "FlyoffCandyVideo",
    "FlyoffCurrencyBox",
    "FlyoffCurrencyEggPoint",
    "FlyoffCurrencyFestival",
    "FlyoffCurrencyHabitatPoint",
    "FlyoffCurrencyPremium",
    "FlyoffCurrencySoft",
    "FlyoffCurrencySoftAnimal",
    "FlyoffCurrencyTreat",
    "FlyoffEgg",
    "FlyoffEggBox",
    "FlyoffEggBoxHybrid",
    "FlyoffEggBoxQueue",
    "FlyoffEggHybrid",
    "FlyoffEggHybridQueue",
    "FlyoffEggQueue",
    "FlyoffLuckyEvent",
    "FlyoffLuckyEventBox_00",
    "FlyoffLuckyEventBox_01",
    "FlyoffLuckyEventTap",
    "FlyoffMergeCombo",
    "FlyoffQuestComplete",
    "FlyoffTextDown",
    "FlyoffTextUp",
    "FlyoffTextUpCurrency",
    "FlyoffTextUpCurrencyBox",
    "FlyoffTextUpLuckyEvent",
    "FlyoffTextUpMaturation",
    "FlyoffTextUpMaturationFeedBoost",
    "FlyoffTokenGachaBronze",
    "FlyoffTokenGachaSilver",
    "FlyoffTokenFortuneWheel",
    "FlyoffXP",
    // HUD
    "HUDBottom",
    "HUDTop",
    "Toaster",
    // Popups
    "PopupAnimalEvolutionLine",
    "PopupAnimalInfo",
    "PopupAssetBundle",
    "PopupCandyUpgrade",
    "PopupCloudPatch",
    "PopupConfirmation",
    "PopupConfirmationProduct",
    "PopupCurrencyTreatInfo",
    "PopupDailyReward",
    "PopupEggMissing",
    "PopupFestivalState",
    "PopupGameSocial",
    "PopupGenericMessage",
    "PopupHabitatAcquired",
    "PopupLuckyEvent",
    "PopupNoInternet",
    "PopupNotEnoughCurrencyPremium",
    "PopupNotEnoughCurrencySoft",
    "PopupOfferwall",
    "PopupPlayerLevelRewards",
    "PopupProductAnimalEvolve",
    "PopupProductPack",
    "PopupPurchaseSuccessful",
    "PopupRateUs",
    "PopupQuestInfo",
    "PopupQuitGame",
    "PopupReward",
    "PopupVersionUpdated",
    "PopupVideoNotReady",
    "PopupWelcomeBack",
    // Screens
    "ScreenAnimalAcquired",
    "ScreenAnimalEvolve",
    "ScreenAnimalGacha",
    "ScreenAnimalInfo",
    "ScreenAnimalInventory",
    "ScreenCloudPatch",
    "ScreenEggHatch",
    "ScreenEggInfo",
    "ScreenFestivalInfo",
    "ScreenFestivalLauncher",
    "ScreenFestivalObjectives",
    "ScreenFortuneWheel",
    "ScreenHabitat",
    "ScreenMap",
    "ScreenMenu",
    "ScreenPlayerLevelUp",
    "ScreenRewards",
    "ScreenSettings",
    "ScreenShop",
    "ScreenUserFeedback",
    // Steps of the tutorial
    "TutorialAnimalGacha_00",
    "TutorialAnimalGacha_01",
    "TutorialCandySell_00",
    "TutorialCurrencyTreats_00",
    "TutorialCurrencyTreats_01",
    "TutorialCurrencyTreats_02",
    "TutorialEggObjective_00",
    "TutorialEggObjective_01",
    "TutorialFeed_00",
    "TutorialFestival_00",
    "TutorialFestivalReward_00",
    "TutorialFestivalReward_01",
    "TutorialFortuneWheel_00",
    "TutorialFortuneWheel_01",
    "TutorialFortuneWheel_02",
    "TutorialHabitatAcquired_00",
    "TutorialHabitatAcquired_01",
    "TutorialHabitatAcquired_02",
    "TutorialHabitatComplete_00",
    "TutorialHabitatComplete_01",
    "TutorialIntro_00",
    "TutorialIntro_01",
    "TutorialIntro_02",
    "TutorialIntro_03",
    "TutorialIntro_04",
    "TutorialIntro_05",
    "TutorialIntro_06",
    "TutorialIntro_07",
    "TutorialIntro_08",
    "TutorialIntro_09",
    "TutorialLuckyEvent_00",
    "TutorialMerge_00",
    "TutorialOfferwall_00",
    "TutorialOfferwall_01",
    "TutorialOfferwall_02",
    "TutorialQuickBuy_00",
    "TutorialQuickBuyIncrement_00",
    "TutorialShop_00",
    "TutorialShopLevelUp_00",
    "TutorialShopLevelUp_01",
    "TutorialWelcomeBack_00",
    "TutorialWelcomeBack_01",
    // Widgets
    "WidgetAnimalBubble",
    "WidgetAnimalFeedGoal",
    "WidgetAnimalRadial",
    "WidgetCandy",
    "WidgetCandyBox",
    "WidgetCurrencyBox",
    "WidgetEgg",
    "WidgetEggBox",
    "WidgetHabitatSocketOverlay",
    "WidgetHintCandySell",
    "WidgetHintFeed",
    "WidgetHintMerge",
    "WidgetHintQuickBuy",
    "WidgetLuckyEventBox",
    "WidgetShopFooter",
    "WidgetShopHeader",
    "WidgetShopRow",
    "WidgetShopRowAnimal",
    "WidgetShopRowCurrencyPremium",
    "WidgetShopRowCurrencySoft",
    "WidgetShopRowOfferwall",
    "WidgetShopRowPack",
    "WidgetShopRowRewardBundle",
    "WidgetShopRowVideo",
    // Tools
    "DebugMenu",
};

// An entry brings its class into the game for every player, and dormant classes must not slip in. So the
// number is stated here as well: raise it only when the class is meant to ship.
static constexpr size_t NUM_SHIPPED_CLASSES = 161;
static_assert(
    std::size(CLASS_NAMES) == NUM_SHIPPED_CLASSES,
    "The list of shipped classes has changed. If that is meant, change NUM_SHIPPED_CLASSES as well; "
    "otherwise leave the class dormant, as docs/screens.md describes.");

// Enrolled first, in this order. The other steps follow in the order of the registry.
static constexpr std::string_view TUTORIAL_PRIORITY[] = {
    "TutorialIntro_00", "TutorialEggObjective_00", "TutorialCurrencyTreats_00", "TutorialFeed_00",
    "TutorialMerge_00", "TutorialCandySell_00",    "TutorialQuickBuy_00"};

std::span<const std::string_view> UITemplateManager::class_names() { return CLASS_NAMES; }

bool UITemplateManager::has_template(std::string_view class_name)
{
	const bool is_listed = std::ranges::find(CLASS_NAMES, class_name) != std::end(CLASS_NAMES);
	return (is_listed || s_dormant_classes.contains(class_name)) && engine::Templates::exists(class_name);
}

ResourceID* UITemplateManager::get_resource_id(std::string_view class_name)
{
	static std::map<std::string, ResourceID> s_resource_ids; // keeps each id's IsLoadedAsync
	if (!has_template(class_name)) return nullptr;
	const std::string name(class_name);
	return &s_resource_ids.try_emplace(name, "UI/" + name, ResourceID::FILE_EXTENSION_TEMPLATE).first->second;
}

engine::Component* UITemplateManager::instantiate(std::string_view class_name, engine::SceneObject& parent,
                                                  bool is_singleton)
{
	if (!has_template(class_name)) return nullptr;
	if (is_singleton) {
		std::erase_if(s_instantiated_singletons, [](const auto& entry) { return !entry.second; });
		if (s_instantiated_singletons.contains(class_name)) {
			engine::log_error("Duplicate Instantiation Detected! " + std::string(class_name));
			return nullptr;
		}
	}
	engine::SceneObject& object = take_spare_or_instantiate(class_name, parent);
	for (const auto& component : object.components())
		if (component->is_a(class_name) && !object.active_self()) {
			if (is_singleton) s_instantiated_singletons[std::string(class_name)] = component.get();
			return component.get();
		}
	object.destroy();
	return nullptr;
}

// ---- Tutorials

static std::map<std::string_view, void (*)()>& tutorials()
{
	static std::map<std::string_view, void (*)()> s_tutorials;
	return s_tutorials;
}

void UITemplateManager::add_tutorial(std::string_view class_name, void (*enrol)())
{
	tutorials()[class_name] = enrol;
}

void UITemplateManager::register_tutorials()
{
	std::set<std::string_view> registered;
	const auto enrol = [&](std::string_view class_name) {
		const auto at = tutorials().find(class_name);
		if (at != tutorials().end() && registered.insert(class_name).second) at->second();
	};
	std::ranges::for_each(TUTORIAL_PRIORITY, enrol);
	std::ranges::for_each(CLASS_NAMES, enrol);
	std::ranges::for_each(s_dormant_classes, enrol);
}

} // namespace game
