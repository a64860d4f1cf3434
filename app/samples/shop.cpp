// Screenshot samples of the popups around a purchase.
#include "app/samples.h"
#include "engine/content/texts.h"
#include "framework/iap/iap_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/product_manager.h"
#include "game/shop/product_meta_data.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/ui/popups/popup_animal_product_available.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/shop/ui/popups/popup_currency_premium_sale.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_collect.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_offer.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"
#include "game/shop/ui/popups/popup_product_coupon.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/popups/popup_purchase_successful.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/shop/ui/toasts/toast_product_coupon.h"
#include "game/shop/ui/toasts/toast_product_pack_shop.h"
#include "game/shop/ui/toasts/toast_product_shop.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

// Gives the real-money products their offers, which the sample game would get only once it is connected.
static void open_store()
{
	hadrix::IAPManager::initialize(/*consume_receipts=*/true);
	Sample::run_until([] { return hadrix::IAPManager::IsInitialized(); });
}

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
                              [] { return open_store(), short_of(CurrencyType::Premium, 40); }};

static Arguments confirmation()
{
	ProductCurrencySoft* const bundle = ProductManager::get<ProductCurrencySoft>().at(3);
	return {engine::Texts::get("TITLE_PURCHASE"), bundle->ConfirmDescription_00(),
	        bundle->ConfirmDescription_01(), engine::Ref(bundle), UISource::DebugMenu};
}
static const Sample s_confirmation{PopupConfirmationProduct::CLASS_NAME, &confirmation};

static Arguments stocked_shop()
{
	open_store();
	short_of_coins();
	ScreenManager::instantiate<ScreenShop>(); // or it would load in the background, in real time
	return {};
}
static const Sample s_shop{ScreenShop::CLASS_NAME, &stocked_shop};

// ---- Packs

// Returns a pack after bringing the player to the habitat and the level that the first packs need.
static ProductPack* reach_pack(ProductTypeIAP type)
{
	open_store();
	HabitatManager::acquire_habitat(HabitatType::DesertCactus);
	PlayerManager::set_Level(hadrix::ABVariables::SHOP_PACKS_PLAYER_LEVEL_REQUIREMENT);
	ProductManager::refresh();
	return ProductManager::get<ProductPack>(type);
}

static Arguments offer_pack(ProductTypeIAP type)
{
	ProductPack* const pack = reach_pack(type);
	ProductManager::set_active_product_pack(pack);
	return {engine::Ref(pack)};
}
static const Sample s_pack{PopupProductPack::CLASS_NAME,
                           [] { return offer_pack(ProductTypeIAP::PackStarter); }};
static const Sample s_profit_pack{PopupProfitBoostProduct::CLASS_NAME,
                                  [] { return offer_pack(ProductTypeIAP::PackTokenGacha); }};

static Arguments packs_on_cooldown()
{
	SaveSystem::set_double("ProductManager::PackTimeEnd", Main::CurrentTime());
	return {};
}
static const Sample s_toast_packs{ToastProductPackShop::CLASS_NAME, &packs_on_cooldown};

static Arguments empty_purse()
{
	CurrencyManager::remove_amount(CurrencyType::Soft, CurrencyManager::get_amount(CurrencyType::Soft),
	                               CurrencySource::Debug);
	return {};
}
static const Sample s_toast_shop{ToastProductShop::CLASS_NAME, &empty_purse};

static Arguments bought_pack()
{
	ProductPack* const pack = reach_pack(ProductTypeIAP::PackDesertCactus);
	hadrix::IAPManager::on_receipt_validated_event({pack->OfferID()}, pack->Offer());
	return {std::make_shared<ProductMetaData>(pack, UISource::DebugMenu)};
}
static const Sample s_successful{PopupPurchaseSuccessful::CLASS_NAME, &bought_pack, [](engine::SceneObject&) {
	                                 Sample::run_for(2);
                                 }}; // until its fly-offs have landed

// ---- Offers that the shipped game does not make

static Arguments coupon()
{
	open_store();
	ProductCoupon::start(ProductTypeIAP::CurrencyPremium_00630_USD005, CouponType::BOGO,
	                     CouponSource::Reward);
	return {};
}
static const Sample s_coupon{PopupProductCoupon::CLASS_NAME, &coupon};
static const Sample s_toast_coupon{ToastProductCoupon::CLASS_NAME, &coupon};

static Arguments sale()
{
	CurrencyPremiumSale::END_DATE = Main::Date().add_days(2);
	PlayerManager::set_Level(std::max(PlayerManager::Level(), CurrencyPremiumSale::LEVEL_REQUIREMENT));
	SaveSystem::set_double("Main::InstallTime",
	                       Main::CurrentTime() - 2 * CurrencyPremiumSale::SECONDS_NEW_USER_RESTRICTION);
	Main::update_times();
	CurrencyPremiumSale::setup();
	return {};
}
static const Sample s_sale{PopupCurrencyPremiumSale::CLASS_NAME, &sale};

static Arguments add_subscription()
{
	open_store();
	if (ProductManager::get_first<ProductSubscription>()) return {};
	auto& product = ProductManager::SceneObject()->add_child("Subscription").add<ProductSubscription>();
	engine::find_field(product, "product_type").as<ProductTypeIAP>() = ProductTypeIAP::Subscription;
	for (const char* const list : {"products", "products_subscription"})
		engine::find_field(*ProductManager::Data(), list)
		    .as<ProductManager::Products>()
		    .emplace_back(&product);
	hadrix::IAPManager::Offers.push_back({product.OfferName(), "subscription", "US$ 9.99", "9.99"});
	ProductManager::setup();
	hadrix::IAPManager::on_initialized_event();
	return {};
}
static const Sample s_subscription{PopupCurrencyPremiumSubscriptionOffer::CLASS_NAME, &add_subscription};

static Arguments subscribed()
{
	CurrencyPremiumSubscription::start();
	CurrencyPremiumSubscription::collect(); // or the popup would pay the day and close
	return add_subscription();
}
static const Sample s_collect{PopupCurrencyPremiumSubscriptionCollect::CLASS_NAME, &subscribed};

static const Sample s_animal{PopupAnimalProductAvailable::CLASS_NAME,
                             [] { return Arguments{AnimalManager::get_definition(AnimalType::Peacock)}; }};

} // namespace game
