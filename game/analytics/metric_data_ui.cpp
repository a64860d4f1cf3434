// What an analytics event says about the popup, screen or widget in which it happened.
#include "engine/values/format.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/ads/ui/popup_rate_us.h"
#include "game/ads/ui/promotions.h"
#include "game/analytics/metric_data.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/economy/ui/screen_player_level_up.h"
#include "game/economy/ui/screen_vip.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/lucky/ui/popup_lucky_event.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_collect.h"
#include "game/shop/ui/popups/popup_not_enough_currency.h"
#include "game/shop/ui/popups/popup_product_coupon.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/base/widget_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"

#include <algorithm>

namespace game {

using namespace MetricsVocabulary;

// Gives null for a null piece as well as for one of another class, so callers can pass a popup or
// screen that may be absent. Classes derived from T match too.
template<class T> static const T* as(const ValidationBehavior* piece)
{
	return dynamic_cast<const T*>(piece);
}

MetricData& MetricData::append_ui_data()
{
	const PopupBase* const popup = PopupManager::get_active();
	const ScreenBase* const screen = ScreenManager::get_active();
	// A popup takes precedence: if both are active, the name and the show source are those of the
	// popup, and the screen's name is not written.
	if (popup)
		set(DATA_KEY_POPUP_NAME, popup->ClassName()).set(DATA_KEY_SHOW_SOURCE, popup->ShowSource());
	else if (screen)
		set(DATA_KEY_SCREEN_NAME, screen->ClassName()).set(DATA_KEY_SHOW_SOURCE, screen->ShowSource());
	// The details of both are added, and a null one adds nothing. The screen comes second, so its
	// value stays if both write the same key.
	return append_popup_show_data(popup).append_screen_show_data(screen);
}

MetricData& MetricData::append_ui_data(const ValidationBehavior* aux_source)
{
	append_ui_data();
	if (aux_source == PopupManager::get_active() || aux_source == ScreenManager::get_active()) return *this;
	// A separate object keeps these keys apart from the ones just written, which would otherwise
	// be replaced where the names are equal.
	MetricData nested;
	// Each cast that fails yields null and adds nothing. For a piece that is none of the three the
	// nested map stays empty, yet the key is still written.
	nested.append_popup_show_data(as<PopupBase>(aux_source))
	    .append_screen_show_data(as<ScreenBase>(aux_source))
	    .append_widget_data(as<WidgetBase>(aux_source));
	return set(DATA_KEY_AUX_SOURCE, build_json(nested.Map()));
}

MetricData& MetricData::append_widget_data(const WidgetBase* widget)
{
	return widget ? set(DATA_KEY_WIDGET_NAME, widget->ClassName()) : *this;
}

// ---- Popups

static MetricData& append_subscription(MetricData& data)
{
	using Subscription = CurrencyPremiumSubscription;
	// Converting a double outside the range of int32_t is undefined, so it is limited first:
	// 3000000000 becomes 2147483647.
	const double days = std::clamp<double>(Subscription::DaysRemaining(), INT32_MIN, INT32_MAX);
	// Exactly 0 seconds left already counts as expired. The cast to int32_t drops the fraction, so
	// 2.9 days would be reported as 2.
	return data.set(DATA_KEY_DAY_NUMBER, Subscription::CollectedDays())
	    .set(DATA_KEY_IS_EXPIRED, Subscription::SecondsRemaining() <= 0)
	    .set_int(DATA_KEY_REMAINING, int32_t(days));
}

// The class is used only through its static functions, so it needs no common base, just
// Placement() and ShowCount().
template<class Interstitial> static MetricData& append_interstitial(MetricData& data)
{
	return data.set(DATA_KEY_PLACEMENT, Interstitial::Placement())
	    .set_int(DATA_KEY_VIEW_COUNT, Interstitial::ShowCount());
}

static MetricData& append_profit_boost(MetricData& data)
{
	// The popup itself is not consulted; everything here describes the lineage that is active now.
	const LineageType lineage = LineageManager::ActiveLineageType();
	const double multiplier = ProfitBoostManager::get_multiplier(lineage, /*include_bonus=*/true);
	// Owning a token decides the source that is reported: above 0 it is the token, otherwise the
	// video.
	const bool has_token = CurrencyManager::get_amount_for_metrics(CurrencyType::TokenProfitBoost) > 0;
	// DATA_KEY_IS_VIDEO receives the name of the boost source, not "True" or "False".
	return data.set(DATA_KEY_ACTIVATED, ProfitBoostManager::is_active(lineage))
	    .set(DATA_KEY_OFFER_DISPLAYED, engine::format_number(multiplier, "0.0"))
	    .set(DATA_KEY_IS_VIDEO, has_token ? ProfitBoostSource::TokenProfitBoost : ProfitBoostSource::Video);
}

// A derived class must be tested before its base.
MetricData& MetricData::append_popup_show_data(const PopupBase* popup)
{
	// The first match returns, so a popup adds one group at most, and a null popup fails every
	// test. For many classes the cast only identifies the popup, and the data comes from static
	// functions.
	if (as<PopupCurrencyPremiumSubscriptionCollect>(popup)) return append_subscription(*this);
	if (as<PopupLuckyEvent>(popup)) return append_lucky_event_data(PopupLuckyEvent::LuckyEvent());
	if (as<PopupOfferwall>(popup)) return append_interstitial<InternalInterstitialOfferwall>(*this);
	if (as<PopupProductCoupon>(popup))
		return set(DATA_KEY_OFFER_DISPLAYED, PopupProductCoupon::ProductType());
	if (as<PopupProfitBoost>(popup)) return append_profit_boost(*this);
	if (as<PopupProfitBoostProduct>(popup))
		return set(DATA_KEY_OFFER_DISPLAYED, PopupProfitBoostProduct::ProductTypeIAP());
	// This class is asked through the instance, so the cast result is kept.
	if (const auto remove_ads = as<PopupRemoveAds>(popup))
		return set(DATA_KEY_OFFER_DISPLAYED, remove_ads->ProductType());
	if (as<PopupProductPack>(popup))
		return set(DATA_KEY_OFFER_DISPLAYED, ProductManager::ActivePackTypeIAP());
	if (as<PopupRateUs>(popup)) return append_interstitial<InternalInterstitialRateUs>(*this);
	return *this;
}

MetricData& MetricData::append_popup_dismiss_data(const PopupBase* popup)
{
	if (const auto not_enough = as<PopupNotEnoughCurrency>(popup)) {
		// Both iterators must come from the same container, so OffersDisplayed() has to return a
		// reference and not a fresh copy. The offers are joined into one JSON text because they
		// share a single key.
		const engine::ValueList offers(not_enough->OffersDisplayed().begin(),
		                               not_enough->OffersDisplayed().end());
		return set(DATA_KEY_DECLINED, not_enough->IsDeclined())
		    .set(DATA_KEY_OFFER_DISPLAYED, build_json(offers));
	}
	// The view count is part of the show data only; a dismissal repeats just the placement.
	if (as<PopupRateUs>(popup)) return set(DATA_KEY_PLACEMENT, InternalInterstitialRateUs::Placement());
	if (const auto pack = as<PopupProductPack>(popup))
		return set(DATA_KEY_DECLINED, pack->IsDeclined())
		    .set(DATA_KEY_PRODUCT_TYPE, ProductManager::ActivePackTypeIAP());
	if (as<PopupWelcomeBack>(popup))
		return set(DATA_KEY_OFFER_DISPLAYED, PopupWelcomeBack::BoostSourcePending());
	return *this;
}

// ---- Screens

MetricData& MetricData::append_screen_show_data(const ScreenBase* screen)
{
	// An info screen without an animal adds nothing, since append_animal_data() accepts null.
	if (const auto info = as<ScreenAnimalInfo>(screen)) return append_animal_data(info->Animal());
	if (as<ScreenPlayerLevelUp>(screen)) return set_int(DATA_KEY_PLAYER_LEVEL, PlayerManager::Level());
	// The level is stored as a number, but the remaining seconds go through set() and become text.
	if (as<ScreenVIP>(screen))
		return set(DATA_KEY_IS_EXPIRED, VIPManager::SecondsRemaining() <= 0)
		    .set_int(DATA_KEY_VIP_LEVEL, VIPManager::Level())
		    .set(DATA_KEY_SECONDS_REMAINING, VIPManager::SecondsRemaining());
	return *this;
}

MetricData& MetricData::append_screen_dismiss_data(const ScreenBase* screen)
{
	const auto shop = as<ScreenShop>(screen);
	// The shop is the only screen with dismiss data; null and other screens leave the map
	// unchanged.
	if (!shop) return *this;
	return set(DATA_KEY_IS_SALE, CurrencyPremiumSale::IsAvailable())
	    .set(DATA_KEY_OFFER_DISPLAYED, shop->ProductTypeIAP());
}

} // namespace game
