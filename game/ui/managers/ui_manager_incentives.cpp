// Waiting for outside services: rewarded videos, offerwalls and purchases.
#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "framework/ads/ad_system.h"
#include "framework/iap/iap_manager.h"
#include "framework/services/session/network_state_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/ads/ui/popup_video_not_ready.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/qa/gameplay_automation.h"
#include "game/rules/source_rules.h"
#include "game/shop/product_manager.h"
#include "game/shop/product_meta_data.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_collect.h"
#include "game/shop/ui/popups/popup_purchase_successful.h"
#include "game/shop/ui/products/widget_product_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "game/ui/popups/popup_no_internet.h"

#include <algorithm>

namespace game {

static constexpr double NEVER = 1e308;

static double real_time() { return engine::Loop::current().time().unscaled_now; }

static void set_video_not_ready(bool is_pending) { PopupVideoNotReady::IsPending() = is_pending; }

// ---- The busy state: a dimmer and a spinner, without sound

void UIManager::show_timeout_ux()
{
	enable_backdrop<UIManager>(BackdropType::Popup, /*is_instant=*/false);
	if (Data() && Data()->m_loading_spinner) Data()->m_loading_spinner->set_active(true);
	SoundManager::suspend_audio();
}

void UIManager::dismiss_timeout_ux()
{
	disable_backdrop<UIManager>(BackdropType::Popup);
	if (Data() && Data()->m_loading_spinner) Data()->m_loading_spinner->set_active(false);
	SoundManager::restore_audio();
}

// ---- Videos and offers

void UIManager::show_incent(UIBase* requester, IncentType type)
{
	if (type == IncentType::Invalid || !requester || hadrix::AdSystem::IsBusy()) return;
	stop_incent_timeout(/*is_ux_dismissed=*/true);
	s_incent_requester = requester;
	s_pending_incent_type = type;
	const bool is_offerwall = EnumHelper::is_offerwall(type);
	if (!is_offerwall && !EnumHelper::is_video(type)) return;

	PopupManager::dismiss_all();
	s_has_fallback_video_reward = false;
	if (!hadrix::NetworkStateManager::isConnected()) {
		PopupManager::show<PopupNoInternet>({UISource::PopupManagerPrepForIncent});
		inform_incent_requester(IncentType(0), 0);
		return;
	}
	start_coroutine(incent_timeout_routine(), s_coroutine_incent_timeout);
	wait_to_call(is_offerwall ? &start_offerwall : &start_video, s_wait_to_invoke_success, 0.5);
	on_ui_incent_event(type);
}

UIBase* UIManager::IncentRequester() { return s_incent_requester.get(); }

void UIManager::start_offerwall()
{
	if (GameplayAutomation::IsActive()) return wait_to_resolve_automation();
	IncentivizeManager::show_offerwall(s_pending_incent_type);
}

void UIManager::start_video()
{
	if (!s_incent_requester) return;
	s_video_time_start = real_time();
	if (GameplayAutomation::IsActive()) return wait_to_resolve_automation();
	IncentivizeManager::show_incent_video(s_pending_incent_type);
}

void UIManager::wait_to_resolve_automation()
{
	wait_to_call([] { developer_resolve_incent_type_completed(s_pending_incent_type); },
	             s_wait_to_resolve_automation, 2.0);
}

void UIManager::developer_resolve_incent_type_failed(IncentType type)
{
	if (s_incent_requester) on_incent_failed_listener(type);
}

void UIManager::developer_on_popup_confirmation_confirm_listener()
{
	developer_resolve_incent_type_completed(s_pending_incent_type);
}

void UIManager::developer_on_popup_confirmation_decline_listener()
{
	developer_resolve_incent_type_failed(s_pending_incent_type);
}

engine::Routine UIManager::incent_timeout_routine()
{
	show_timeout_ux();
	for (float left = INCENT_TIMEOUT; s_incent_requester && left > 0;) {
		co_await engine::next_frame;
		left -= engine::Loop::current().time().delta;
	}
	if (!EnumHelper::is_tutorial(s_pending_incent_type)) {
		if (EnumHelper::is_offerwall(s_pending_incent_type))
			PopupOfferwall::set_pending(s_pending_incent_type, PopupOfferwall::State::Failed);
		else if (EnumHelper::is_video(s_pending_incent_type))
			set_video_not_ready(true);
	}
	if (!PopupManager::is_any_active())
		PopupManager::queue_pending_popups(UISource::UIManagerRedirectTimeout, 0.1);
	dismiss_timeout_ux();
	const IncentType type = std::exchange(s_pending_incent_type, IncentType::Invalid);
	// A tutorial step stays hidden, and blocks all others, until it is given a result.
	if (s_incent_requester && s_incent_requester->is_a(UIBase::CLASS_NAME_TUTORIAL))
		inform_incent_requester(type, 0);
}

void UIManager::stop_incent_timeout(bool is_ux_dismissed)
{
	if (is_ux_dismissed) dismiss_timeout_ux();
	s_coroutine_incent_timeout.stop();
	s_pending_incent_type = IncentType::Invalid;
	s_video_time_start = NEVER;
	set_video_not_ready(false);
}

bool UIManager::inform_incent_requester(IncentType type, int32_t points)
{
	stop_incent_timeout(/*is_ux_dismissed=*/true);
	const engine::Ref<UIBase> requester = std::exchange(s_incent_requester, nullptr);
	s_has_fallback_video_reward = false;
	return requester && requester->on_incent_complete(type, points);
}

void UIManager::on_incent_displayed_listener(IncentType) { stop_incent_timeout(/*is_ux_dismissed=*/true); }

void UIManager::on_incent_complete_listener(IncentType type, int32_t points)
{
	inform_incent_requester(type, points);
	PopupManager::queue_pending_popups(UISource::UIManagerIncentivizedRewardGranted, 0.1);
}

void UIManager::on_incent_failed_listener(IncentType type)
{
	if (inform_incent_requester(type, 0)) return;
	if (EnumHelper::is_video(type)) set_video_not_ready(true);
	PopupManager::queue_pending_popups(UISource::UIManagerIncentivizedDisplayFailed, 0.1);
}

// Grants the reward if the player returns to the game and the video's service has not answered at all: the
// player has most likely watched the video.
void UIManager::check_fallback_video_reward()
{
	if (!s_incent_requester || !EnumHelper::is_video(s_pending_incent_type) || s_has_fallback_video_reward ||
	    real_time() - s_video_time_start < INCENT_TIMEOUT - 0.1)
		return;
	stop_incent_timeout(/*is_ux_dismissed=*/false);
	s_has_fallback_video_reward = true;
	wait_to_call(&create_video_reward, s_wait_to_create_video_reward, 2.0);
}

void UIManager::create_video_reward() { on_incent_complete_listener(IncentType::Video, 1); }

// ---- Purchases

// Removes and returns the purchase of an offer; empty if it was started before the last restart.
UIManager::PendingPurchase UIManager::take_purchase(const std::string& offer_id)
{
	const auto at = std::ranges::find(s_pending_product_iap, offer_id,
	                                  [](const PendingPurchase& each) { return each.product->OfferID(); });
	if (at == s_pending_product_iap.end()) return {};
	PendingPurchase purchase = std::move(*at);
	s_pending_product_iap.erase(at);
	return purchase;
}

void UIManager::listen_for_purchase(std::shared_ptr<ProductMetaData> product, UIBase* ui)
{
	if (!product) return;
	take_purchase(product->OfferID());
	s_pending_product_iap.push_back({std::move(product), ui});
	s_pending_product_iap_ui = ui;
}

void UIManager::on_iap_purchase_initiated_listener(const hadrix::IAPTransactionInfo&)
{
	if (!s_pending_product_iap_ui) return;
	s_pending_product_iap_ui->disable_input(s_pending_product_iap_ui);
	show_timeout_ux();
	wait_to_call(&enable_input_pending_iap_ui, s_wait_to_resolve_iap_timeout, double(INCENT_TIMEOUT));
}

void UIManager::enable_input_pending_iap_ui()
{
	s_wait_to_resolve_iap_timeout.stop();
	dismiss_timeout_ux();
	const engine::Ref<UIBase> ui = std::exchange(s_pending_product_iap_ui, nullptr);
	if (!ui) return;
	ui->enable_input(ui);
	if (ui->is_a(UIBase::CLASS_NAME_SCREEN)) ui->refresh();
}

void UIManager::on_iap_purchase_attempt_failed_listener(const hadrix::IAPTransactionInfo& info)
{
	if (info.Offer) take_purchase(info.Offer->OfferID);
	enable_input_pending_iap_ui();
}

static void show_purchase_message(const char* title_key, const char* message_key)
{
	PopupManager::show<PopupGenericMessage>(
	    {engine::Texts::get(title_key), engine::Texts::get(message_key), UISource::UIManagerIAP});
}

void UIManager::on_iap_receipt_delayed_listener()
{
	enable_input_pending_iap_ui();
	show_purchase_message("TITLE_PURCHASE_DELAYED", "DESCRIPTION_PURCHASE_DELAYED");
}

void UIManager::on_iap_receipt_invalidated_listener(const hadrix::IAPReceipt& receipt)
{
	take_purchase(receipt.sku);
	enable_input_pending_iap_ui();
	show_purchase_message("TITLE_PURCHASE_REFUSED", "DESCRIPTION_PURCHASE_REFUSED");
}

// Returns true if the popup is open, or covered by another one, and still offers the product. The player may
// have closed it since the purchase, and opened it again for another product.
static bool is_offered(const ProductIAP* product, const UIBase* popup)
{
	if (!product || !popup || !popup->is_a(UIBase::CLASS_NAME_POPUP)) return false;
	if (!popup->object().active_self() && !popup->IsTombstoned()) return false;
	return std::ranges::count(popup->object().all_in_children<WidgetProductBase>(/*with_inactive=*/true),
	                          product, &WidgetProductBase::Product) > 0;
}

void UIManager::on_iap_receipt_validated_listener(const hadrix::IAPReceipt& receipt,
                                                  const hadrix::IAPOffer* offer)
{
	enable_input_pending_iap_ui();
	if (!offer || offer->OfferID.empty()) return;
	const PendingPurchase purchase = take_purchase(offer->OfferID);
	ProductIAP* const product =
	    purchase.product ? purchase.product->Product() : ProductManager::get_product(*offer);
	if (!product) return;

	const UISource source = purchase.product ? purchase.product->UISource() : UISource::UIManagerIAP;
	const auto granted = std::make_shared<ProductMetaData>(product, ProductIAP::get_coupon(receipt), source);
	constexpr std::string_view SUBSCRIPTION_POPUP = PopupCurrencyPremiumSubscriptionCollect::CLASS_NAME;
	if (is_offered(product, purchase.ui.get())) {
		if (granted->IsSubscription() && purchase.ui->is_a(SUBSCRIPTION_POPUP))
			return; // That popup shows the result itself.
		purchase.ui->dismiss(UISource::UIManagerIAP);
	}
	if (granted->IsSubscription())
		PopupManager::show(SUBSCRIPTION_POPUP, {source});
	else
		PopupManager::show<PopupPurchaseSuccessful>({granted, source});
}

} // namespace game
