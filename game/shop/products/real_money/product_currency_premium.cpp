#include "game/shop/products/real_money/product_currency_premium.h"

#include "engine/content/texts.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/rules/shop_rules.h"
#include "game/text/string_cache.h"

namespace game {

ProductCurrencyPremium* ProductCurrencyPremium::get_product(std::span<ProductCurrencyPremium* const> products,
                                                            game::PriceTier tier)
{
	ProductCurrencyPremium* nearest = nullptr;
	for (ProductCurrencyPremium* const product : products)
		if (product && product->PriceTier() >= tier &&
		    (!nearest || product->PriceTier() < nearest->PriceTier()))
			nearest = product;
	return nearest;
}

bool ProductCurrencyPremium::IsPack() const { return EnumHelper::is_product_iap_pack(m_product_type); }
bool ProductCurrencyPremium::IsVanilla() const { return EnumHelper::is_product_iap_vanilla(m_product_type); }

bool ProductCurrencyPremium::IsVanillaDiscount() const
{
	return EnumHelper::is_product_iap_discount(m_product_type);
}

std::string ProductCurrencyPremium::OfferName() const { return std::string(engine::name_of(m_product_type)); }

void ProductCurrencyPremium::localize_strings()
{
	const auto key = StringCache::KEYS_DISPLAY_NAME_PRODUCT_IAP.find(m_product_type);
	if (key == StringCache::KEYS_DISPLAY_NAME_PRODUCT_IAP.end() || key->second == StringCache::ERROR_NULL)
		return;
	if (m_product_type != game::ProductTypeIAP::PackFestival)
		return set_DisplayName(engine::Texts::get(key->second));
	set_DisplayName(engine::Texts::format(
	    key->second, {StringCache::DISPLAY_NAMES_FESTIVAL_TYPE[FestivalManager::ActiveFestivalType()]}));
}

void ProductCurrencyPremium::on_purchase_successful()
{
	CurrencyManager::add_amount(CurrencyType(), get_amount(/*include_vip=*/false), game::CurrencySource::IAP);
	ProductIAP::on_purchase_successful();
}

void ProductCurrencyPremium::send_product_purchased_event(const CurrencyDelta& /*price*/,
                                                          ValidationBehavior* source,
                                                          const Arguments& arguments)
{
	on_product_currency_premium_purchased_event(*this, get_purchase_type(arguments), source);
}

} // namespace game
