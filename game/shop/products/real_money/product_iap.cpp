#include "game/shop/products/real_money/product_iap.h"
#include "game/analytics/metrics_manager.h"

#include "engine/content/texts.h"
#include "engine/values/format.h"
#include "engine/values/utf8.h"
#include "framework/iap/iap_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/product_manager.h"
#include "game/text/list_texts.h"

#include <algorithm>
#include <cmath>

namespace game {

using hadrix::IAPManager;

static constexpr std::string_view DIGITS = "0123456789";
static constexpr std::string_view AMOUNT_CHARACTERS = "0123456789,.";

bool ProductIAP::IsDiscounted() const { return CurrencyPremiumSale::IsAvailable(); }

std::string ProductIAP::OfferID() const { return m_offer ? m_offer->OfferID : std::string(); }

const hadrix::IAPOffer* ProductIAP::get_offer(const std::string& offer_name)
{
	return offer_name.empty() ? nullptr : IAPManager::get_offer_by_name(offer_name);
}

double ProductIAP::get_amount(bool include_vip) const
{
	const double amount = m_currency_delta.Amount();
	return include_vip ? amount + std::ceil(amount * VIPManager::CoefficientCurrencyPremium()) : amount;
}

// ---- Price texts

std::string ProductIAP::DisplayPricePrefix() const
{
	return m_offer ? m_offer->Price.substr(0, m_offer->Price.find_first_of(AMOUNT_CHARACTERS)) : "";
}

std::string ProductIAP::DisplayPriceAmount() const
{
	std::string amount = m_offer ? m_offer->Price : "";
	std::erase_if(amount, [](char c) { return AMOUNT_CHARACTERS.find(c) == std::string_view::npos; });
	return amount;
}

// Returns the amount with the currency before or after it, as in the store's price. If two or more characters
// stand before it, a space sets them off.
std::string ProductIAP::with_currency(const std::string& amount) const
{
	const std::string prefix = DisplayPricePrefix();
	const bool needs_space = engine::count_characters(prefix) >= 2 && engine::trimmed(prefix) == prefix;
	const size_t last_digit = m_offer ? m_offer->Price.find_last_of(DIGITS) : std::string::npos;
	const std::string suffix = last_digit == std::string::npos ? "" : m_offer->Price.substr(last_digit + 1);
	return prefix + (needs_space ? " " : "") + amount + suffix;
}

std::string ProductIAP::DisplayPrice() const
{
	const std::string price = with_currency(DisplayPriceAmount());
	return price.empty() ? engine::Texts::get("LABEL_BUY") : price;
}

std::string ProductIAP::Appraisal() const
{
	const double value =
	    std::ceil(m_currency_delta.Amount() * ProductManager::calculate_price_per_currency_premium()) - 0.01;
	std::string text = with_currency(engine::format_number(value, "0.00"));
	if (DisplayPrice().find(',') != std::string::npos) std::ranges::replace(text, '.', ',');
	return text;
}

// ---- Buying

bool ProductIAP::purchase(const Arguments& arguments)
{
	if (!m_offer) return false;
	m_purchase_source = QuibHelper::get<ValidationBehavior>(arguments);
	m_purchase_type = get_purchase_type(arguments);
	const auto coupon = EnumHelper::get_enum(arguments, game::CouponType::Invalid);
	const std::string note = coupon == game::CouponType::Invalid ? "" : EnumHelper::get_string(coupon);
	IAPManager::purchase(
	    m_offer, note,
	    MetricsManager::get_product_data(m_purchase_source.get()).value_or(engine::ValueMap()));
	return true;
}

void ProductIAP::on_purchase_successful()
{
	increment_num_purchases(m_purchase_type);
	send_product_purchased_event(CurrencyDelta::INVALID, m_purchase_source.get(), {m_purchase_type});
	clear_pending_purchase();
}

void ProductIAP::clear_pending_purchase()
{
	m_purchase_source = nullptr;
	m_purchase_type = PurchaseType::Invalid;
}

// ---- The store's events

void ProductIAP::add_listeners()
{
	ProductBase::add_listeners();
	listen<&ProductIAP::on_iap_initialized_listener>(IAPManager::on_initialized_event);
	listen<&ProductIAP::on_iap_purchase_attempt_failed_listener>(
	    IAPManager::on_purchase_attempt_failed_event);
	listen<&ProductIAP::on_iap_receipt_validated_listener>(IAPManager::on_receipt_validated_event);
	listen<&ProductIAP::on_iap_receipt_invalidated_listener>(IAPManager::on_receipt_invalidated_event);
}

bool ProductIAP::is_own_offer(const std::string& offer_id) const
{
	return !offer_id.empty() && offer_id == OfferID();
}

void ProductIAP::on_iap_initialized_listener()
{
	m_offer = get_offer(OfferName());
	const float usd = m_offer ? float(engine::parse_double(m_offer->USDPrice).value_or(0))
	                          : ProductManager::get_usd_price(game::PriceTier::One);
	m_price_tier = ProductManager::get_price_tier(usd);
}

void ProductIAP::on_iap_purchase_attempt_failed_listener(const hadrix::IAPTransactionInfo& info)
{
	if (info.Offer && is_own_offer(info.Offer->OfferID)) clear_pending_purchase();
}

void ProductIAP::on_iap_receipt_validated_listener(const hadrix::IAPReceipt& receipt,
                                                   const hadrix::IAPOffer* offer)
{
	if (!offer || !is_own_offer(offer->OfferID)) return;
	m_granted_coupon = get_coupon(receipt);
	on_purchase_successful();
	m_granted_coupon = game::CouponType::Invalid;
}

CouponType ProductIAP::get_coupon(const hadrix::IAPReceipt& receipt)
{
	return EnumHelper::parse_enum<game::CouponType>(receipt.game_info);
}

void ProductIAP::on_iap_receipt_invalidated_listener(const hadrix::IAPReceipt& receipt)
{
	if (is_own_offer(receipt.sku)) clear_pending_purchase();
}

} // namespace game
