#include "game/shop/ui/toasts/toast_product_shop.h"

#include "game/board/candy_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/screen_manager.h"

#include <algorithm>

namespace game {

// Returns true if the purse does not pay for the candy of the quick-buy button.
static bool is_short_of_cash()
{
	return !CurrencyManager::has_amount(
	    CurrencyType::Soft,
	    ProductCandy::calculate_price_amount(CandyManager::DefinitionQuickBuy(), CurrencyType::Soft, 1));
}

bool ShopOffer::is_timely() const
{
	return m_product_type == ProductType::Animal ? ProductManager::can_buy_new_animal() : is_short_of_cash();
}

void ShopOffer::change_weight(int32_t delta)
{
	m_weight = std::clamp(m_weight + delta, WEIGHT_MIN, WEIGHT_MAX);
}
void ShopOffer::set_active(bool is_active) { UIHelper::set_displayed(m_display, is_active); }

bool ToastProductShop::is_relevant()
{
	return m_remaining_wait > 0 ||
	       (ProductManager::IsPremiumPackAvailable() &&
	        std::ranges::any_of(m_offers, [](const auto& offer) { return offer && offer->is_timely(); }));
}

void ToastProductShop::on_show_start()
{
	ToastBase::on_show_start();
	m_active_offer = WeightedObjectHelper::get_random_weighted_entry(m_offers);
	for (const Ptr<ShopOffer>& offer : m_offers) {
		offer->change_weight(offer == m_active_offer ? m_weight_delta : -m_weight_delta);
		offer->set_active(offer == m_active_offer);
	}
}

void ToastProductShop::on_click()
{
	ToastBase::on_click();
	const ProductType target = m_active_offer ? m_active_offer->ProductType() : ProductType::Invalid;
	ScreenManager::show<ScreenShop>({target, UISource::ToastShopOffer});
}

} // namespace game
