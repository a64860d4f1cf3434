// Screenshot samples of the popups around a purchase.
#include "app/samples.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/product_currency_soft.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"

#include "engine/content/texts.h"
#include "game/economy/profit/profit_manager.h"

namespace game {

static Arguments short_of(CurrencyType type, double shortfall)
{
	const double amount = CurrencyManager::get_amount(type) + shortfall;
	return {std::make_shared<CurrencyDelta>(type, amount, CurrencySource::ProductCandy), UISource::DebugMenu};
}
static Arguments short_of_coins()
{
	// Coin bundles are sold only to a player whose animals have earned something.
	if (ProfitManager::MaxProfitPerSecondNoTimedBonus() <= 0)
		SaveSystem::set_double("ProfitInfo::MaxProfitPerSecondNoTimedBonusEarth", 4);
	return short_of(CurrencyType::Soft, 1250);
}
static const Sample s_soft{PopupNotEnoughCurrencySoft::CLASS_NAME, &short_of_coins};
static const Sample s_premium{PopupNotEnoughCurrencyPremium::CLASS_NAME,
                              [] { return short_of(CurrencyType::Premium, 40); }};

static Arguments confirmation()
{
	ProductCurrencySoft* const bundle = ProductManager::get<ProductCurrencySoft>().at(3);
	return {engine::Texts::get("TITLE_PURCHASE"), bundle->ConfirmDescription_00(),
	        bundle->ConfirmDescription_01(), engine::Ref(bundle), UISource::DebugMenu};
}
static const Sample s_confirmation{PopupConfirmationProduct::CLASS_NAME, &confirmation};

} // namespace game
