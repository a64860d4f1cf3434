/*
 * Works out what a product costs and runs its purchase from payment to delivery. The cached price,
 * taken at the first setup(), is the base for perk discounts, so setup() has to run before
 * refresh(). In a purchase the levy reports what it took, and that same price is refunded if
 * delivery fails or passed to the purchased event if it succeeds.
 */
#include "game/shop/products/product_standard.h"

#include "engine/content/texts.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/currency_source.h"
#include "game/text/number_texts.h"

#include <cmath>

namespace game {

using engine::Texts;

void ProductStandard::setup()
{
	ProductBase::setup();
	// Only the first set-up sees the authored price; later m_price may hold a perk's discount.
	if (!std::exchange(m_is_price_cached, true)) m_price_cached = m_price;
}

void ProductStandard::refresh()
{
	// Remembered so that IsNewlyAvailable() can later spot a product that has opened since this
	// refresh.
	m_was_available = IsAvailable();
	refresh_price();
	// Follows the price refresh, because localized texts may quote the price.
	ProductBase::refresh();
}

LineageType ProductStandard::LineageType() const { return LineageManager::ActiveLineageType(); }

// ---- Prices

CurrencyDelta ProductStandard::Price() const
{
	// Free wins over the discount and the discount over the default; a discount without a valid
	// price falls back to the default.
	if (m_is_purchase_free) return m_price_free;
	return IsDiscounted() && m_price_discount.IsValid() ? m_price_discount : m_price;
}

std::string ProductStandard::DisplayPrice() const
{
	if (PriceCurrencyType() == CurrencyType::Invalid) return Texts::get("LABEL_BUY");
	return StringHelper::to_string(PriceAmount());
}

bool ProductStandard::IsAffordable() const { return IsFree() || CurrencyManager::has_amount(Price()); }

double ProductStandard::apply_perk(double amount, game::ProductType type, bool* is_affected_by_perk)
{
	const double factor = PerkManager::get_total_value(PerkType::PriceProduct, type);
	// Only a factor strictly between 0 and 1 counts: 0.8 turns 50 into 40, while 0 or 1.2 leaves
	// it at 50.
	const bool is_affected = factor > 0 && factor < 1;
	if (is_affected_by_perk) *is_affected_by_perk = is_affected;
	return is_affected ? amount * factor : amount;
}

void ProductStandard::refresh_price()
{
	if (IsFree() || IsPriceToken()) return;
	// Starts from the cached price so that discounts do not pile up: 100 at a factor of 0.8 gives
	// 80 on each refresh, not 64 on the second.
	const double amount = apply_perk(m_price_cached.Amount(), ProductType(), &m_is_affected_by_perk);
	m_price = {m_price_cached.CurrencyType(), std::nearbyint(amount), CurrencySource()}; // halves to even
}

void ProductStandard::setup_price(double amount)
{
	m_price = {m_price.CurrencyType(), amount, CurrencySource()};
	m_price_cached = m_price;
}

const CurrencyDelta& ProductStandard::set_price_or_cached(const CurrencyDelta& price,
                                                          bool is_affected_by_perk)
{
	// The cached price is the one before perks, so falling back to it clears the flag.
	m_is_affected_by_perk = price.IsValid() && is_affected_by_perk;
	return m_price = price.IsValid() ? price : m_price_cached;
}

void ProductStandard::toggle_free(bool is_free)
{
	// Compares with the effective price, not the flag, so switching to free does nothing when the
	// price already counts as free.
	if (IsFree() == is_free) return;
	m_is_purchase_free = is_free;
	refresh();
}

// ---- Confirmation

bool ProductStandard::IsAboveThreshold() const
{
	return PriceCurrencyType() == CurrencyType::Premium && PriceAmount() >= CONFIRM_THRESHOLD_PREMIUM;
}

std::string ProductStandard::get_price_text() const { return StringHelper::build_string(Price(), 0); }

std::string ProductStandard::ConfirmDescription_00() const
{
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_GENERIC_00", {DisplayName(), get_price_text()});
}

void ProductStandard::localize_title(const std::string& name)
{
	m_confirm_title = Texts::format("TITLE_CONFIRM_PURCHASE", {name});
}

// ---- Buying

bool ProductStandard::purchase(const Arguments& arguments)
{
	CurrencyDelta price;
	// The order matters: a refusal by prepare_purchase() stops here before any payment is taken.
	if (!prepare_purchase(arguments) || !levy_price(price, arguments)) return false;
	Arguments goods;
	if (!deliver(arguments, goods)) {
		// A failed delivery is neither counted nor announced.
		refund_purchase(price);
		return false;
	}
	goods.emplace_back(arguments);
	return ProductBase::purchase(price, goods);
}

bool ProductStandard::levy_price(CurrencyDelta& price, const Arguments& arguments)
{
	// Cleared first, so a refused or non-premium levy does not leave the receipt of an earlier
	// one.
	m_currency_premium_receipt.clear();
	price = CurrencyDelta::INVALID;
	if (!IsAvailable()) return false;
	// A free purchase succeeds without touching the wallet, but only if a valid free price was
	// authored.
	if (get_purchase_type(arguments) == PurchaseType::Free) {
		if (m_price_free.IsValid()) price = m_price_free;
		return price.IsValid();
	}

	const auto price_override = QuibHelper::get<CurrencyDelta>(arguments);
	// An override from the caller replaces the free, discount and default prices alike.
	price = price_override ? *price_override : Price();
	if (!price.IsValid()) return false;
	if (!price.IsCurrencyPremium()) return CurrencyManager::remove_amount(price);
	m_currency_premium_receipt = CurrencyManager::remove_amount_currency_premium(price);
	// An empty receipt means that the gems were not taken.
	return !m_currency_premium_receipt.empty();
}

void ProductStandard::refund_purchase(const CurrencyDelta& price)
{
	if (price.IsValid())
		CurrencyManager::add_amount(price.CurrencyType(), price.Amount(),
		                            game::CurrencySource::ProductRefund);
}

} // namespace game
