#include "game/shop/ui/popups/popup_currency_premium_sale.h"

#include "game/enums/product_type_iap.h"
#include "game/enums/ui_source.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

void PopupCurrencyPremiumSale::on_show_start()
{
	PopupBase::on_show_start();
	start_timer(m_label_timer);
}

double PopupCurrencyPremiumSale::get_timer_seconds(Label) { return CurrencyPremiumSale::SecondsRemaining(); }

void PopupCurrencyPremiumSale::on_timer_complete(Label)
{
	dismiss(UISource::PopupCurrencyPremiumSaleTimerComplete);
}

void PopupCurrencyPremiumSale::on_get_click()
{
	constexpr UISource SOURCE = UISource::PopupCurrencyPremiumSaleButtonGet;
	dismiss(SOURCE);
	ScreenManager::show<ScreenShop>({ProductTypeIAP::CurrencyPremium_08900_USD050, SOURCE});
}

} // namespace game
