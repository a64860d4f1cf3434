/*
 * Sells coins for gems, and gives the bundle of sort order 0 away while the claim of the current
 * shop level is open. In the shop, that claim decides both price and amount, so a purchase
 * refreshes the product before it compares the price with the kind of purchase requested. Counting
 * a free purchase closes the claim and recomputes the price.
 */
#include "game/shop/products/currencies/product_currency_soft.h"

#include "engine/content/texts.h"
#include "game/economy/profit/profit_manager.h"
#include "game/shop/product_manager.h"
#include "game/text/number_texts.h"

namespace game {

const std::string& ProductCurrencySoft::get_save_key_is_free_available(int32_t shop_level)
{
	static std::map<int32_t, std::string> s_save_keys_is_free_claimed;
	return StringHelper::get_save_key(s_save_keys_is_free_claimed, shop_level, SAVE_KEY_IS_FREE_CLAIMED);
}

bool ProductCurrencySoft::is_free_available(int32_t shop_level) const
{
	// A claim that was never saved reads as open, so a newly reached shop level starts with its
	// free bundle.
	return m_sort_order == 0 && SaveSystem::get_bool(get_save_key_is_free_available(shop_level), true);
}

void ProductCurrencySoft::set_free_available(int32_t shop_level, bool is_available)
{
	if (m_sort_order != 0) return;
	SaveSystem::set_bool(get_save_key_is_free_available(shop_level), is_available);
	refresh_price();
}

bool ProductCurrencySoft::IsAvailable() const
{
	return ProfitManager::MaxProfitPerSecondNoTimedBonus() > 0 && ProductCurrency::IsAvailable();
}

void ProductCurrencySoft::localize_strings()
{
	ProductCurrency::localize_strings();
	set_DisplayName(engine::Texts::get("DISPLAY_NAME_CURRENCY_SOFT"));
}

void ProductCurrencySoft::refresh_price()
{
	// The base leaves a free price alone, so that of another shop level's claim is dropped first.
	if (m_price.IsFree()) m_price = game::CurrencyDelta::INVALID;
	ProductCurrency::refresh_price();
	// Checked after the base has set its price, so that an open claim overrides it.
	if (is_free_available(ProductManager::ShopLevel()))
		m_price = {game::CurrencyType::Free, 1, CurrencySource()};
}

bool ProductCurrencySoft::prepare_purchase(const Arguments& arguments)
{
	refresh(); // The shop level may have risen.
	const bool is_free_purchase = get_purchase_type(arguments) == PurchaseType::Free;
	return is_free_purchase == IsFree() && ProductCurrency::prepare_purchase(arguments);
}

void ProductCurrencySoft::refresh_currency_delta()
{
	// Outside the shop the amount does not depend on the shop level. The present amount is set
	// again, which only renews the currency source.
	if (!IsVisibleInShop())
		set_currency_amount(CurrencyAmount());
	else if (is_free_available(ProductManager::ShopLevel()))
		set_currency_amount(ProductManager::get_amount_currency_soft_free());
	else
		set_currency_amount(ProductManager::get_amount_currency_soft(this));
}

void ProductCurrencySoft::increment_num_purchases(PurchaseType type)
{
	ProductCurrency::increment_num_purchases(type);
	// The claim is closed only if the price is still free, so a free purchase of a bundle with a
	// gem price leaves it alone.
	if (type == PurchaseType::Free && IsFree())
		set_free_available(ProductManager::ShopLevel(), /*is_available=*/false);
}

void ProductCurrencySoft::send_product_purchased_event(const game::CurrencyDelta& price,
                                                       ValidationBehavior* source, const Arguments& arguments)
{
	on_product_currency_soft_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
