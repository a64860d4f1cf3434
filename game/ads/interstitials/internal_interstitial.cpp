/*
 * Picks one of the game's own promotions for a placement and opens its popup. An ordered list of
 * popup names, read from the variables, is walked until a name belongs to a kind that has a
 * template and is available now. The caller then passes the placement to show(), which records it,
 * lets the kind open its popup and finally raises the show event. The kinds are long-lived
 * objects, and some keep static state, such as show counts, that outlasts a single showing.
 * Availability is judged only during the search, so show() should follow it without delay.
 */
#include "game/ads/interstitials/internal_interstitial.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/ad_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/ads/ui/popup_rate_us.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/enums/ui_source.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/popups/popup_currency_premium_sale.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_offer.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/text/list_texts.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

using hadrix::ABVariables;

// Each popup below is opened with this one source, whatever the placement; show() records the
// placement separately.
static constexpr UISource SOURCE = UISource::InternalInterstitial;

// The list is read afresh for each request, so a changed variable counts from the next one. A
// placement without a case gets an empty list and thus no internal interstitial.
static std::string get_waterfall(InterstitialPlacement placement)
{
	using enum InterstitialPlacement;
	switch (placement) {
	case AnimalAcquire: return ABVariables::INTERSTITIAL_WATERFALL_ANIMAL_ACQUIRE.Value();
	case Idle: return ABVariables::INTERSTITIAL_WATERFALL_IDLE.Value();
	case PopupNotEnoughCurrencyPremium:
		return ABVariables::INTERSTITIAL_WATERFALL_POPUP_NOT_ENOUGH_CURRENCY_PREMIUM.Value();
	case PopupNotEnoughCurrencySoft:
		return ABVariables::INTERSTITIAL_WATERFALL_POPUP_NOT_ENOUGH_CURRENCY_SOFT.Value();
	case PopupPurchaseSuccessful:
		return ABVariables::INTERSTITIAL_WATERFALL_POPUP_PURCHASE_SUCCESSFUL.Value();
	case PopupWelcomeBack: return ABVariables::INTERSTITIAL_WATERFALL_POPUP_WELCOME_BACK.Value();
	case ScreenAnimalInventory: return ABVariables::INTERSTITIAL_WATERFALL_SCREEN_ANIMAL_INVENTORY.Value();
	case ScreenRewards: return ABVariables::INTERSTITIAL_WATERFALL_SCREEN_REWARDS.Value();
	case ScreenSettings: return ABVariables::INTERSTITIAL_WATERFALL_SCREEN_SETTTINGS.Value();
	case ScreenShop: return ABVariables::INTERSTITIAL_WATERFALL_SCREEN_SHOP.Value();
	default: return {};
	}
}

InternalInterstitial* InternalInterstitial::find_available(InterstitialPlacement placement)
{
	// These are built on the first call and live until the program ends, so the returned pointer
	// stays valid and the caller must not delete it. There is one object for each kind, and a
	// later show() overwrites its placement.
	static InternalInterstitialCurrencyPremiumSale s_sale;
	static InternalInterstitialCurrencyPremiumSubscription s_subscription;
	static InternalInterstitialOfferwall s_offerwall;
	static InternalInterstitialProductPack s_product_pack;
	static InternalInterstitialProfitBoost s_profit_boost;
	static InternalInterstitialProfitBoostProduct s_profit_boost_product;
	static InternalInterstitialRateUs s_rate_us;
	// A new kind must be added here to be found. The order of this array sets no priority between
	// different popup names.
	InternalInterstitial* const kinds[] = {
	    &s_sale,         &s_subscription,         &s_offerwall, &s_product_pack,
	    &s_profit_boost, &s_profit_boost_product, &s_rate_us,
	};

	// The order of the names decides. If the list names the offerwall and then the rating, the
	// rating is reached only when the offerwall has no template or is unavailable. A name that
	// matches no kind is skipped.
	for (const std::string& name : StringHelper::split_list(get_waterfall(placement)))
		for (InternalInterstitial* const kind : kinds)
			if (kind->PopupName() == name && UITemplateManager::has_template(name) && kind->IsAvailable())
				return kind;
	return nullptr;
}

void InternalInterstitial::show(InterstitialPlacement placement)
{
	// The placement is stored first because some kinds copy it while they open their popup. The
	// event is raised last, when their counts are already up to date.
	m_placement_id = EnumHelper::get_string(placement);
	show_popup();
	on_show_event(*this);
}

// ---- The gem sale and the subscription

std::string_view InternalInterstitialCurrencyPremiumSale::PopupName() const
{
	return PopupCurrencyPremiumSale::CLASS_NAME;
}

bool InternalInterstitialCurrencyPremiumSale::IsAvailable() const
{
	return CurrencyPremiumSale::IsAvailable();
}

void InternalInterstitialCurrencyPremiumSale::show_popup()
{
	PopupManager::show<PopupCurrencyPremiumSale>({SOURCE});
}

std::string_view InternalInterstitialCurrencyPremiumSubscription::PopupName() const
{
	return PopupCurrencyPremiumSubscriptionOffer::CLASS_NAME;
}

bool InternalInterstitialCurrencyPremiumSubscription::IsAvailable() const
{
	// A subscription that still runs rules the offer out: with 3600 seconds left it is
	// unavailable, with 0 it can be shown.
	return CurrencyPremiumSubscription::IsAvailable() && CurrencyPremiumSubscription::SecondsRemaining() <= 0;
}

void InternalInterstitialCurrencyPremiumSubscription::show_popup()
{
	PopupManager::show<PopupCurrencyPremiumSubscriptionOffer>({SOURCE});
}

// ---- The offerwall

std::string_view InternalInterstitialOfferwall::PopupName() const { return PopupOfferwall::CLASS_NAME; }

bool InternalInterstitialOfferwall::IsAvailable() const
{
	// The reason for a refusal is not needed, since the search just moves on to the next name.
	return IncentivizeManager::is_available(IncentType::TapjoyPopup);
}

void InternalInterstitialOfferwall::show_popup()
{
	// The placement and the count are updated before the popup is created, so code that runs while
	// it opens sees the new values.
	s_placement = PlacementID();
	s_show_count += 1;
	PopupManager::show<PopupOfferwall>(
	    {IncentType::TapjoyPopup, PopupOfferwall::State::Interstitial, SOURCE});
}

// ---- A pack

void InternalInterstitialProductPack::add_listeners()
{
	listen<&clear_product_override>(WidgetProductIAP::on_widget_product_iap_purchase_event);
}

void InternalInterstitialProductPack::set_product_override(ProductTypeIAP type, bool is_time_reset)
{
	s_product_override = type;
	// This clears only the cooldown of internal interstitials. The player level, the daily cap and
	// the cooldown shared with external ones still apply.
	if (is_time_reset) AdManager::reset_internal_cooldown();
}

ProductBase* InternalInterstitialProductPack::Product()
{
	// The override is preferred only while its pack exists and is available. Otherwise the active
	// pack stands in, but the override is kept and takes effect again if its pack becomes
	// available.
	if (s_product_override != ProductTypeIAP::Invalid)
		if (ProductIAP* const pack = ProductManager::get_product(s_product_override);
		    pack && pack->IsAvailable())
			return pack;
	return ProductManager::get_active_product_pack();
}

std::string_view InternalInterstitialProductPack::PopupName() const { return PopupProductPack::CLASS_NAME; }

void InternalInterstitialProductPack::show_popup()
{
	// The pack is looked up at this moment, so an override set since the search is respected.
	PopupManager::show<PopupProductPack>({engine::Ref(Product()), SOURCE});
}

// ---- More profit: the boost, or a pack

// Returns whether the active lineage has no profit boost, or one that ends soon.
static bool is_boost_low()
{
	// Half an hour, inclusive: a boost with 1800 seconds left counts as low, one with 1801 does
	// not.
	constexpr double SECONDS_MAX = 1800;
	return ProfitBoostManager::get_seconds_remaining(LineageManager::ActiveLineageType()) <= SECONDS_MAX;
}

std::string_view InternalInterstitialProfitBoost::PopupName() const { return PopupProfitBoost::CLASS_NAME; }

bool InternalInterstitialProfitBoost::IsAvailable() const
{
	// The pack for profit below shares the test for a low boost, so both can be available at once
	// and the placement's list decides between them.
	return ProfitBoostManager::IsAvailable() && is_boost_low();
}

void InternalInterstitialProfitBoost::show_popup() { PopupManager::show<PopupProfitBoost>({SOURCE}); }

std::string_view InternalInterstitialProfitBoostProduct::PopupName() const
{
	return PopupProfitBoostProduct::CLASS_NAME;
}

bool InternalInterstitialProfitBoostProduct::IsAvailable() const
{
	// This asks for the active pack directly, so a product override has no influence here.
	return ProductManager::get_active_product_pack() && is_boost_low();
}

void InternalInterstitialProfitBoostProduct::show_popup()
{
	// The pack is fetched again rather than kept from IsAvailable(), so one must still be active
	// when this runs.
	PopupManager::show<PopupProfitBoostProduct>(
	    {engine::Ref(ProductManager::get_active_product_pack()), SOURCE});
}

// ---- Asking for a rating

std::string_view InternalInterstitialRateUs::PopupName() const { return PopupRateUs::CLASS_NAME; }

bool InternalInterstitialRateUs::IsAvailable() const
{
	// Once the game is rated, this kind is never available, whatever the session.
	if (s_is_rated || Main::Session() < ABVariables::RATE_US_SESSION_REQUIREMENT) return false;
	// The first request skips the cooldown, as there is no earlier session to count from. After
	// that, with a cooldown of 10 sessions, a request shown in session 7 can return in session 17.
	return ShowCount() == 0 || Main::Session() - s_session_shown >= ABVariables::RATE_US_COOLDOWN_SESSIONS;
}

void InternalInterstitialRateUs::show_popup()
{
	s_placement = PlacementID();
	// The count and the session feed the cooldown test in IsAvailable(), so both must be recorded
	// at each showing.
	s_show_count += 1;
	s_session_shown = Main::Session();
	PopupManager::show<PopupRateUs>({SOURCE});
}

} // namespace game
