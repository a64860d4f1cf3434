/*
 * Builds the coin popup around the gem price of the shortfall, with a candy variant when the
 * failed purchase was a candy and the variable allows it. cache() fixes that price,
 * cache_products() collects exchanges, candies and one bundle, and on_show_start() then picks the
 * visible group, the texts and the candy cards. A finished video starts a cooldown and pays either
 * the candy prepared by show_candy_offer() or coins. Shortfall and exchange price stay as they
 * were at opening.
 */
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/ads/video_offer.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/ui/products/widget_product_candy.h"
#include "game/shop/ui/products/widget_product_currency_soft_exchange.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/screen_manager.h"
#include "game/util/enum_helper.h"

namespace game {

using hadrix::ABVariables;

SavedTime PopupNotEnoughCurrencySoft::s_time_available_video{
    "PopupNotEnoughCurrencySoft:TimeVideoAvailable",
    within(ABVariables::POPUP_NOT_ENOUGH_CURRENCY_SOFT_EXCHANGE_IS_VIDEO_COOLDOWN)};

// ---- What is offered

Ptr<CandyDefinition> PopupNotEnoughCurrencySoft::CandyDefinition() const
{
	// A missing product also ends up as null here, since the cast passes a null pointer through.
	const auto* const product = dynamic_cast<const ProductCandy*>(m_product.get());
	return product ? product->Definition() : nullptr;
}

bool PopupNotEnoughCurrencySoft::IsCandy() const
{
	return ABVariables::POPUP_NOT_ENOUGH_CURRENCY_SOFT_EXCHANGE_IS_CANDY_ACTIVE.Value() && CandyDefinition();
}

bool PopupNotEnoughCurrencySoft::IsVideoAvailable() const
{
	return ABVariables::POPUP_NOT_ENOUGH_CURRENCY_SOFT_EXCHANGE_IS_VIDEO_ACTIVE.Value() &&
	       TimeAvailableVideo() <= Main::CurrentTime() && m_candy_amount_video >= 1 &&
	       m_price_exchange <= ProductManager::get_amount_currency_soft_video() &&
	       IncentivizeManager::is_available(game::IncentType::Video);
}

bool PopupNotEnoughCurrencySoft::IsOfferwallAvailable() const
{
	return is_offerwall_available(
	    ABVariables::POPUP_NOT_ENOUGH_CURRENCY_SOFT_PLAYER_LEVEL_REQUIREMENT_OFFERWALL);
}

void PopupNotEnoughCurrencySoft::cache(ProductBase* product,
                                       const std::optional<CurrencyDelta>& currency_delta,
                                       engine::Callback callback)
{
	// The base call must come first: it clears the old state and computes the shortfall that is
	// converted on the next line.
	PopupNotEnoughCurrency::cache(product, currency_delta, std::move(callback));
	m_price_exchange = ProductCurrencySoftExchange::get_currency_premium_conversion(m_shortfall);
}

void PopupNotEnoughCurrencySoft::clear()
{
	PopupNotEnoughCurrency::clear();
	m_products_candy.clear();
	m_video_offer.reset();
	// The widgets outlive one opening, so they are emptied to keep the candies of an earlier
	// purchase from staying on the cards.
	UIHelper::populate(m_widgets_candy_info, Ptr<game::CandyDefinition>());
	UIHelper::populate(m_widgets_product_candy, nullptr);
}

// Returns the cheapest coin bundle that costs more gems than the exchange, or else the largest.
static ProductCurrencySoft* find_bundle(double price_exchange)
{
	const std::vector<ProductCurrencySoft*> bundles = ProductManager::get<ProductCurrencySoft>();
	// The comparison is strict and takes the first match, so the bundles must come in rising price
	// order. With prices 20, 60 and 120, an exchange of 60 gems picks 120, and so does one of 150
	// through the fallback.
	for (ProductCurrencySoft* const bundle : bundles)
		if (bundle->PriceDefault().Amount() > price_exchange) return bundle;
	return bundles.empty() ? nullptr : bundles.back();
}

void PopupNotEnoughCurrencySoft::cache_products()
{
	if (m_products) return;
	m_products.emplace();
	// Adds the product and its metrics name together so the two lists stay in step. Null is
	// skipped, which covers find_bundle() having no bundle to return.
	const auto offer = [&](ProductStandard* product) {
		if (!product) return;
		m_products->emplace_back(product);
		m_offers_displayed.push_back(EnumHelper::get_string(product->ProductType()));
	};

	for (ProductStandard* const exchange : ProductManager::get<ProductCurrencySoftExchange>())
		offer(exchange);
	// Candidates cost gems, are hidden in the shop and carry the same level offset as this popup.
	if (IsCandy())
		for (ProductCandy* const candy : ProductManager::get<ProductCandy>())
			if (candy->PriceCurrencyType() == CurrencyType::Premium && !candy->IsVisibleInShop() &&
			    candy->QuickBuySubtrahend() == m_candy_level_subtrahend)
				m_products_candy.emplace_back(candy);
	if (!m_products_candy.empty()) {
		// An available video takes the place of the first candy product; the last one is offered
		// either way.
		if (!IsVideoAvailable()) offer(m_products_candy.front().get());
		offer(m_products_candy.back().get());
	}
	offer(find_bundle(m_price_exchange));
}

bool PopupNotEnoughCurrencySoft::populate_widget(WidgetProductBase* widget, ProductBase* product)
{
	// An exchange widget needs the shortfall besides its product, which the general path does not
	// pass on. Other widgets go to the base.
	auto* const exchange = dynamic_cast<WidgetProductCurrencySoftExchange*>(widget);
	if (!exchange) return PopupNotEnoughCurrency::populate_widget(widget, product);
	if (!exchange->is_product_valid(product)) return false;
	exchange->populate(dynamic_cast<ProductCurrencySoftExchange*>(product), m_shortfall);
	return true;
}

// ---- Showing

void PopupNotEnoughCurrencySoft::on_show_start()
{
	PopupNotEnoughCurrency::on_show_start();
	// The texts and offers below depend on a price, so an opening without one closes at once.
	if (!m_currency_delta) return dismiss(UISource::NullReference);
	InternalInterstitialProductPack::set_product_override(ProductTypeIAP::PackCurrencySoft,
	                                                      /*is_time_reset=*/false);
	// Must precede show_candy_offer(), which skips cards whose parent is inactive and would
	// otherwise judge them by the previous showing.
	show_displays();
	show_texts();
	if (IsCandy()) show_candy_offer();
	refresh();
}

void PopupNotEnoughCurrencySoft::show_displays()
{
	// All groups are hidden before one is shown, so an object listed in several groups ends up
	// visible if the chosen group has it.
	for (const Displays* const group : {&m_displays_candy, &m_displays_candy_video, &m_displays_currency_soft,
	                                    &m_displays_currency_soft_offerwall, &m_displays_currency_soft_video})
		UIHelper::set_displayed(*group, false);
	// The candy variant wins over everything else. Offerwall and video cannot compete below,
	// because an offerwall counts as available only while no video is.
	if (IsCandy())
		UIHelper::set_displayed(IsVideoAvailable() ? m_displays_candy_video : m_displays_candy, true);
	else if (IsOfferwallAvailable())
		UIHelper::set_displayed(m_displays_currency_soft_offerwall, true);
	else
		UIHelper::set_displayed(
		    IsVideoAvailable() ? m_displays_currency_soft_video : m_displays_currency_soft, true);
}

void PopupNotEnoughCurrencySoft::show_texts()
{
	if (IsCandy())
		UIHelper::set_loc(m_label_description, "DESCRIPTION_NOT_ENOUGH_CURRENCY_SOFT_CANDY");
	else
		set_description_shortfall(CurrencyType::Soft, m_shortfall);
	UIHelper::set_loc(
	    m_label_title, "TITLE_NOT_ENOUGH",
	    Arguments{StringCache::DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[LineageManager::ActiveCurrencySoft()]});
	// The same amount that on_video_complete() pays when no candy offer was prepared.
	UIHelper::set_value(m_label_video_currency_soft, CurrencyType::Soft,
	                    ProductManager::get_amount_currency_soft_video(), 0);
}

void PopupNotEnoughCurrencySoft::show_candy_offer()
{
	const auto definition =
	    CandyManager::get_definition(PlayerManager::get_candy_level_max() + m_candy_level_subtrahend);
	// Without a definition m_video_offer stays empty, and a finished video pays coins.
	if (!definition) return;
	m_video_offer = std::make_shared<VideoOfferCandy>(definition, m_candy_amount_video);
	UIHelper::set_loc(m_label_video_candy,
	                  m_candy_amount_video > 1 ? "PHRASE_X_CANDY_PLURAL" : "PHRASE_X_CANDY",
	                  Arguments{m_candy_amount_video});
	UIHelper::populate(m_widgets_candy_info, definition, 1);

	// Guards the front() and back() calls below, which are undefined on an empty list.
	if (m_products_candy.empty() || m_widgets_product_candy.empty()) return;
	const auto show_product = [&](ProductCandy* product, WidgetProductCandy* widget) {
		if (!product || !widget || !QuibHelper::is_parent_active(widget)) return;
		// The price is set from the definition first, so that the widget is filled from a product
		// already priced for this level.
		product->set_price(definition);
		widget->populate(product);
	};
	show_product(m_products_candy.front().get(), m_widgets_product_candy.front().get());
	// With a single candy product, first and last are the same, and only the first card is filled.
	if (m_products_candy.back() != m_products_candy.front())
		show_product(m_products_candy.back().get(), m_widgets_product_candy.back().get());
}

// ---- The player's choices

bool PopupNotEnoughCurrencySoft::on_video_complete(int32_t points)
{
	// The cooldown starts before the reward is handled, whatever that returns. At clock 1000 with
	// a cooldown of 600, the next video is possible from 1600.
	s_time_available_video =
	    Main::CurrentTime() + ABVariables::POPUP_NOT_ENOUGH_CURRENCY_SOFT_EXCHANGE_IS_VIDEO_COOLDOWN.Value();
	if (m_video_offer) return m_video_offer->complete(points);
	CurrencyManager::add_amount(CurrencyType::Soft, ProductManager::get_amount_currency_soft_video(),
	                            CurrencySource::VideoNotEnoughCurrencySoft);
	return true;
}

void PopupNotEnoughCurrencySoft::on_shop_click()
{
	ScreenManager::show<ScreenShop>(
	    {UISource::PopupNotEnoughCurrencySoftButtonShop, ProductType::CurrencySoft});
}

} // namespace game
