/*
 * Holds the state of one failed purchase and turns a later purchase of a listed product into a
 * retry of it. Opening runs from show() through invoke_show() to cache(), which wipes the previous
 * state and works out the shortfall before the popup is displayed. Derived popups extend cache()
 * and clear() and choose the products. A purchase reported back runs the stored callback once and
 * closes the popup, while finished ads go to on_incent_complete().
 */
#include "game/shop/ui/popups/popup_not_enough_currency.h"

#include "engine/ui/layout/table.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/base/scene_helpers.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/ui_source.h"
#include "game/rules/source_rules.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/product_base.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

// ---- Opening

void PopupNotEnoughCurrency::show(const Arguments& arguments)
{
	// Without a second argument nothing opens and the state of the previous opening stays as it
	// was.
	if (arguments.size() < 2) return;
	const auto price = QuibHelper::get<CurrencyDelta>(arguments);
	// An absent price becomes an empty optional, which gives a shortfall of 0 instead of failing
	// here.
	invoke_show(QuibHelper::get<ProductBase>(arguments).get(), price ? std::optional(*price) : std::nullopt,
	            QuibHelper::get<engine::Callback>(arguments), arguments);
}

void PopupNotEnoughCurrency::invoke_show(ProductBase* product,
                                         const std::optional<CurrencyDelta>& currency_delta,
                                         engine::Callback callback, const Arguments& arguments)
{
	// Must come before the base show(), so that choosing products and writing texts read this
	// purchase and not the last one.
	cache(product, currency_delta, std::move(callback));
	PopupProducts::show(arguments);
}

void PopupNotEnoughCurrency::cache(ProductBase* product, const std::optional<CurrencyDelta>& currency_delta,
                                   engine::Callback callback)
{
	// The call is virtual, so derived state goes too. It has to come first, because it would erase
	// the values stored below.
	clear();
	m_callback = std::move(callback);
	m_currency_delta = currency_delta;
	m_product = product;
	// Comes last because it reads m_currency_delta. clear() leaves m_shortfall alone, so this line
	// is what replaces the old value.
	m_shortfall = calculate_shortfall();
}

void PopupNotEnoughCurrency::clear()
{
	m_is_declined = false;
	m_products.reset();
	m_callback = {};
	m_currency_delta.reset();
	m_offers_displayed.clear();
	m_product = nullptr;
}

double PopupNotEnoughCurrency::calculate_shortfall() const
{
	if (!m_currency_delta) return 0;
	// A price of 500 against a balance of 380 gives 120. The result is negative once the balance
	// exceeds the price.
	return m_currency_delta->Amount() - CurrencyManager::get_amount(m_currency_delta->CurrencyType());
}

// ---- Showing

void PopupNotEnoughCurrency::refresh()
{
	PopupProducts::refresh();
	reposition_grid();
}

void PopupNotEnoughCurrency::populate_widgets_product()
{
	PopupProducts::populate_widgets_product();
	reposition_grid();
}

void PopupNotEnoughCurrency::reposition_grid()
{
	if (!m_grid) return;
	const auto& children = m_grid->object().children();
	// Stops at the shorter of the two lists, so children without a stored position keep theirs.
	for (size_t i = 0; i < std::min(m_pos_x.size(), children.size()); ++i)
		QuibHelper::set_x(&*children[i], m_pos_x[i], /*is_local=*/false);
	m_grid->Reposition();
}

void PopupNotEnoughCurrency::set_description_shortfall(CurrencyType type, double shortfall)
{
	UIHelper::set_loc(m_label_description, "PHRASE_X_NEEDED_TO_COMPLETE_PURCHASE",
	                  Arguments{StringHelper::build_string(type, shortfall, 0)});
}

// ---- The player's choices

void PopupNotEnoughCurrency::on_dismiss_click()
{
	m_is_declined = true;
	PopupProducts::on_dismiss_click();
}

void PopupNotEnoughCurrency::on_purchase_complete(ProductBase* product, bool is_success)
{
	PopupProducts::on_purchase_complete(product, is_success);
	// Purchases of products outside this popup's list are ignored, as they need not cover the
	// shortfall.
	if (!is_success || !m_products || !std::ranges::count(*m_products, engine::Ref(product))) return;
	// Taken out first: the popup can still be touched in its last frame, and the purchase must run once.
	if (const engine::Callback callback = std::exchange(m_callback, {})) callback();
	dismiss(UISource::PopupNotEnoughCurrency);
}

bool PopupNotEnoughCurrency::is_offerwall_available(int32_t player_level_requirement) const
{
	if (ProductManager::HasPurchasedProductIAP()) return false;
	if (Statistics::get_num_incent_type(game::IncentType::Offerwall) < OFFERWALL_REQUIREMENT) return false;
	// A video takes precedence: while one is available no offerwall is suggested, so at most one
	// of the two is offered.
	return PlayerManager::Level() >= player_level_requirement &&
	       IncentivizeManager::is_available(IncentTypeOfferwall()) && !IsVideoAvailable();
}

bool PopupNotEnoughCurrency::on_incent_complete(game::IncentType type, int32_t points)
{
	if (type == game::IncentType::Invalid || points <= 0) return false;
	if (!EnumHelper::is_offerwall(type)) return EnumHelper::is_video(type) && on_video_complete(points);
	// Nothing is granted here; the offerwall popup is only marked as pending for this type.
	PopupOfferwall::set_pending(type, PopupOfferwall::State::Pending);
	return true;
}

} // namespace game
