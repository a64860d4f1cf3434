// What the shop does after a purchase or a rewarded video.
#include "framework/iap/iap_manager.h"
#include "framework/services/session/network_state_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/animal.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/rules/source_rules.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/shop/ui/screen/widget_shop_row_video.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

#include <tuple>

namespace game {

static constexpr float FLYOFF_DELAY = 0.35f; // seconds

// ---- Purchases

void ScreenShop::prep_purchase(const ProductBase* product)
{
	if (const auto* const currency = dynamic_cast<const ProductCurrency*>(product))
		FlyoffManager::prep_currency_flyoffs(this, currency->CurrencyType());
}

// No fly-off follows a failed purchase, so the counter that prep_purchase() holds is released here.
void ScreenShop::on_purchase_complete(ProductBase* product, bool is_success)
{
	ScreenScrollable::on_purchase_complete(product, is_success);
	const auto* const currency = dynamic_cast<const ProductCurrency*>(product);
	if (is_success || !currency) return;
	if (WidgetCurrency* const counter = FlyoffManager::get_widget(currency->CurrencyType()))
		counter->unpause(this);
}

template<class Product, class... A>
void ScreenShop::listen_for_purchases(engine::Event<Product&, A...>& event)
{
	listen<&ScreenShop::on_product_purchased_listener<Product, A...>>(event);
}

// The kinds' events differ in their arguments, but each has a PurchaseType among them.
template<class Product, class... A>
void ScreenShop::on_product_purchased_listener(Product& product, A... data)
{
	on_purchased(product, std::get<PurchaseType>(std::tuple<A...>(data...)));
}

void ScreenShop::add_listeners()
{
	ScreenScrollable::add_listeners();
	listen_for_purchases(ProductAnimal::on_product_animal_purchased_event);
	listen_for_purchases(ProductEgg::on_product_egg_purchased_event);
	listen_for_purchases(ProductRewardBundle::on_product_reward_bundle_purchased_event);
	listen_for_purchases(ProductPack::on_product_pack_purchased_event);
	listen_for_purchases(ProductCurrencyPremium::on_product_currency_premium_purchased_event);
	listen_for_purchases(ProductCurrencySoft::on_product_currency_soft_purchased_event);
	listen_for_purchases(ProductCurrencyTreat::on_product_currency_treat_purchased_event);
	listen_for_purchases(ProductSubscription::on_product_subscription_purchased_event);
	listen_for_purchases(ProductTokenGacha::on_product_token_gacha_purchased_event);
	listen<&ScreenShop::on_points_changed_listener>(IncentivizeManager::on_points_changed_event);
	// A connection adds or drops the offerwall, and the store's prices add what costs real money.
	listen<&ScreenShop::rebuild>(hadrix::NetworkStateManager::OnConnectedEvent);
	listen<&ScreenShop::rebuild>(hadrix::IAPManager::on_initialized_event);
}

void ScreenShop::on_purchased(ProductBase& product, PurchaseType type)
{
	if (const auto* const animal = dynamic_cast<ProductAnimal*>(&product))
		return ScreenManager::show<ScreenAnimalAcquired>({animal->Animal(), UISource::WidgetProductAnimal});
	if (const auto* const egg = dynamic_cast<ProductEgg*>(&product))
		return ScreenManager::show<ScreenEggHatch>({egg->Egg(), UISource::WidgetProductEgg});
	if (const auto* const crate = dynamic_cast<ProductRewardBundle*>(&product)) {
		set_dirty();
		const WidgetProductBase* const widget = get_widget(crate);
		return ScreenManager::show<ScreenRewards>(
		    {crate->Rewards(), widget ? widget->UISource() : UISource::Invalid});
	}
	if (dynamic_cast<ProductPack*>(&product)) set_dirty();
	start_coroutine(product_routine(&product, type), m_coroutine_product);
}

engine::Routine ScreenShop::product_routine(engine::Ref<ProductBase> product, PurchaseType type)
{
	const ScopedLock lock = UIManager::disable_input_scoped();
	if (dynamic_cast<ProductStandard*>(product.get()))
		co_await product_standard_routine(product, type);
	else
		co_await engine::next_frame;
	refresh();
}

engine::Routine ScreenShop::product_standard_routine(engine::Ref<ProductBase> product, PurchaseType type)
{
	WidgetProductBase* const widget = get_widget(product.get());
	const auto* const currency = dynamic_cast<ProductCurrency*>(product.get());
	if (!widget || !currency) co_return;
	const bool is_gift = type == PurchaseType::Free && dynamic_cast<const ProductCurrencySoft*>(currency);
	const double amount =
	    is_gift ? ProductManager::get_amount_currency_soft_free() : currency->CurrencyAmount();
	co_await engine::after(FlyoffManager::show_flyoffs(this, currency->CurrencyType(), amount, FLYOFF_DELAY,
	                                                   widget, /*show_text=*/true,
	                                                   /*add_duration_text=*/false));
}

// ---- The video

bool ScreenShop::on_incent_complete(game::IncentType type, int32_t points)
{
	if (points < 1 || !EnumHelper::is_video(type)) return false;
	if (!is_enabled() || IsDismissInProgress()) { // The back key works while the video loads.
		WidgetShopRowVideo::claim_without_row();
		return true;
	}
	snap_to_data(ShopCategory::Video);
	start_coroutine(video_claim_routine(), m_coroutine_video_claim);
	return true;
}

engine::Routine ScreenShop::video_claim_routine()
{
	co_await engine::next_frame;
	engine::Ref<WidgetShopRowVideo> row;
	while (!(row = get_widget<WidgetShopRowVideo>(ShopCategory::Video))) co_await engine::next_frame;
	co_await engine::next_frame;
	if (row) row->claim();
}

} // namespace game
