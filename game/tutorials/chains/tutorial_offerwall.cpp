#include "game/tutorials/chains/tutorial_offerwall.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/shop_category.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/rules/source_rules.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/shop/ui/screen/widget_shop_row_offerwall.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using hadrix::ABVariables;

static const TutorialSteps<TutorialOfferwall_00, TutorialOfferwall_01, TutorialOfferwall_02> s_steps;

// ---- The shop tab

static bool s_is_tapjoy_displayed = false;

static void on_incent_displayed_listener(IncentType type)
{
	if (EnumHelper::is_tapjoy(type)) s_is_tapjoy_displayed = true;
}

static bool is_due()
{
	return PlayerManager::Level() >= ABVariables::TUTORIAL_OFFERWALL_PLAYER_LEVEL_REQUIREMENT.Value() &&
	       ProductManager::IsShopUnlocked() && IncentivizeManager::is_available(IncentType::Tapjoy) &&
	       !CurrencyManager::has_amount(CurrencyType::Premium,
	                                    ABVariables::TUTORIAL_OFFERWALL_CURRENCY_PREMIUM_THRESHOLD.Value()) &&
	       !TutorialManager::is_ui_busy() && ScreenManager::is_home_idle() &&
	       !TutorialManager::is_on_cooldown();
}

static void on_tutorial_heartbeat_listener()
{
	if (!is_due()) return;
	TutorialTrigger<TutorialOfferwall_00>::stop_listening();
	if (IncentivizeManager::has_points(IncentType::Tapjoy))
		TutorialManager::skip<TutorialOfferwall_00>();
	else if (!s_is_tapjoy_displayed)
		TutorialManager::show<TutorialOfferwall_00>();
}

void TutorialOfferwall_00::register_step()
{
	if (TutorialManager::is_complete<Self>()) return;
	TutorialTrigger<Self>::listen<&on_incent_displayed_listener>(
	    IncentivizeManager::on_incent_displayed_event);
	TutorialTrigger<Self>::listen<&on_tutorial_heartbeat_listener>(
	    TutorialManager::on_tutorial_heartbeat_event);
}

engine::SceneObject* TutorialOfferwall_00::get_target_transform()
{
	return HUD::Bottom()->TransformButtonShop();
}

void TutorialOfferwall_00::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(ScreenBase::on_screen_show_event);
}

// ---- The row

void TutorialOfferwall_01::register_step() { TutorialTrigger<Self>::after<TutorialOfferwall_00>(); }

void TutorialOfferwall_01::on_show_start()
{
	TutorialInteraction::on_show_start();
	ScreenShop* const shop = ScreenManager::get<ScreenShop>();
	if (!shop) return dismiss(UISource::NullReference);
	shop->snap_to_data(ShopCategory::Offerwall);
}

engine::SceneObject* TutorialOfferwall_01::get_target_transform()
{
	ScreenShop* const shop = ScreenManager::get<ScreenShop>();
	return shop ? SceneNode(shop->get_widget<WidgetShopRowOfferwall>(ShopCategory::Offerwall)).get()
	            : nullptr;
}

// ---- The video

static void on_row_step_dismiss_listener()
{
	TutorialTrigger<TutorialOfferwall_02>::stop_listening();
	if (ABVariables::TUTORIAL_OFFERWALL_IS_FORCED_VIDEO.Value() &&
	    IncentivizeManager::is_available(IncentType::Video))
		TutorialManager::show<TutorialOfferwall_02>();
	else
		TutorialManager::skip<TutorialOfferwall_02>();
}

void TutorialOfferwall_02::register_step()
{
	if (TutorialManager::is_complete<Self>()) return;
	TutorialTrigger<Self>::listen_to_class<TutorialOfferwall_01, &on_row_step_dismiss_listener>(
	    on_tutorial_dismiss_event);
}

void TutorialOfferwall_02::on_watch_video_click()
{
	TutorialBase::on_watch_video_click();
	IncentivizeManager::add_points(IncentType::TapjoyTutorial,
	                               ABVariables::TUTORIAL_OFFERWALL_CURRENCY_PREMIUM_AMOUNT.Value());
}

// Also hears the result of the offerwall. Offline that comes at once, and must not lead to another request.
bool TutorialOfferwall_02::on_incent_complete(game::IncentType type, int32_t points)
{
	const bool is_video_watched = points >= 1 && DismissSource() == UISource::Invalid;
	if (is_video_watched) UIManager::show_incent(this, game::IncentType::TapjoyTutorial);
	return TutorialBase::on_incent_complete(type, points);
}

} // namespace game
