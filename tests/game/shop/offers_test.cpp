// Coupons, the subscription and the sale, with their popups and toasts.
#include "engine/content/templates.h"
#include "game/animals/animal_definition.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/ui/popups/popup_animal_product_available.h"
#include "game/shop/ui/popups/popup_currency_premium_sale.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_collect.h"
#include "game/shop/ui/popups/popup_currency_premium_subscription_offer.h"
#include "game/shop/ui/popups/popup_product_coupon.h"
#include "game/shop/ui/popups/popup_purchase_successful.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/shop/ui/toasts/toast_currency_premium_subscription.h"
#include "game/shop/ui/toasts/toast_product_coupon.h"
#include "game/shop/ui/toasts/toast_product_pack_shop.h"
#include "game/shop/ui/toasts/toast_product_shop.h"
#include "tests/game/shop/offers_fixture.h"
#include "tests/support/touch.h"

#include <set>

using namespace shop;
using enum ProductTypeIAP;
using Period = CurrencyPremiumSubscription;
using PopupCollect = PopupCurrencyPremiumSubscriptionCollect;
using PopupOffer = PopupCurrencyPremiumSubscriptionOffer;

namespace {

void claim_rewards(int count)
{
	for (int i = 0; i < count; ++i)
		std::make_shared<RewardCurrency>(CurrencyType::Treat, 1, RewardSource::DailyReward)->claim();
}

ProductCurrencyPremium& gem_product(size_t index)
{
	return *ProductManager::get<ProductCurrencyPremium>().at(index);
}

ProductSubscription& add_subscription()
{
	auto& product = author<ProductSubscription>("Subscription", "products_subscription");
	field<ProductTypeIAP>(product, "product_type") = ProductTypeIAP::Subscription;
	IAPManager::Offers.push_back({"PremiumSubscriptionA", "subscription", "$9.99", "9.99"});
	ProductManager::setup();
	IAPManager::on_initialized_event();
	return product;
}

// Gives the toaster a toast that the shipped toaster lacks.
template<class T> T& add_toast()
{
	engine::SceneObject& object =
	    engine::Templates::instantiate(std::string(T::CLASS_NAME), HUD::Toaster()->object());
	object.set_active(false);
	HUD::Toaster()->setup_toast({object.get<T>()});
	return *object.get<T>();
}

void check_shop_opens()
{
	run_until([] { return ScreenManager::is_active<ScreenShop>(); }, 3);
}

} // namespace

TEST_CASE("coupons: after two weeks rewards earn a coupon, which doubles one purchase of its product")
{
	GameFolder folder;
	play_at(folder, 12, [] {
		reach_level(10);
		claim_rewards(9);
		CHECK(ProductCoupon::RemainingRewards() == INT32_MAX);
		pass(14 * DAY + 60);
		claim_rewards(3);
		CHECK(ProductCoupon::RemainingRewards() == 1);
		claim_rewards(1);
		CHECK(ProductCoupon::CouponType() == CouponType::BOGO);
		CHECK(ProductCoupon::Target() == CurrencyPremium_00220_USD002); // the cheapest above tier One
		CHECK(SaveSystem::get_int("ProductCoupon::NumCouponsUsed") == 1);
		CHECK_FALSE(PopupProductCoupon::show_if_pending(UISource::DebugMenu)); // Its popup is dormant.
	});
	play_at(folder, 12 + 14 * 24 + 1, [] {
		set_gems(0);
		validate(gem_product(1));
		CHECK(gems() == 630);
		CHECK(ProductCoupon::IsAvailable());
		validate(gem_product(0), "BOGO");
		CHECK(gems() == 630 + 440);
		validate(gem_product(0));
		CHECK(gems() == 630 + 440 + 220);
		CHECK(SaveSystem::get_int("ProductCoupon::NumCouponsOffered") == 1);
		CHECK(ProductCoupon::Cooldown() == ProductCoupon::EndTime() + 14 * DAY);
	});
}

TEST_CASE("coupons: a purchase earns a coupon for a dearer product, and its expiry starts the cooldown")
{
	play_at_noon([] {
		ProductCoupon::select_coupon(CouponSource::Debug);
		CHECK_FALSE(ProductCoupon::IsAvailable()); // below level 10
		reach_level(10);
		pass(15 * DAY);
		CHECK_FALSE(ProductCoupon::IsOnCooldown());
		validate(gem_product(0));
		CHECK(ProductCoupon::RemainingIAP() == 1);
		CHECK(ProductCoupon::IsOnCooldown()); // for two weeks after each purchase
		ProductCoupon::start(CurrencyPremium_01400_USD010, CouponType::Discount, CouponSource::Debug);
		CHECK_FALSE(ProductCoupon::IsAvailable());
		CHECK(ProductCoupon::NumCouponsOffered() == 0);

		validate(gem_product(1));
		CHECK(ProductCoupon::CouponSource() == CouponSource::IAP);
		CHECK(ProductCoupon::Target() == CurrencyPremium_01400_USD010);

		auto& toast = *HUD::Toaster()->get<ToastProductCoupon>();
		pass(DAY - 63);
		CHECK_FALSE(toast.is_relevant());
		pass(4);
		CHECK(toast.is_relevant());
		CHECK(toast.SecondsActive() < 60);
		tap_toast<ToastProductCoupon>();
		check_shop_opens();
		pass(60);
		CHECK_FALSE(ProductCoupon::IsAvailable());
		CHECK(ProductCoupon::Cooldown() == ProductCoupon::EndTime() + 14 * DAY);
	});
}

TEST_CASE("coupons: the popup sells double gems only while its badge says so")
{
	enum class Expiry { None, OnScreen, WhileAway };
	for (const Expiry expiry : {Expiry::None, Expiry::OnScreen, Expiry::WhileAway})
		play_at_noon([&] {
			go_online();
			UITemplateManager::register_dormant<PopupProductCoupon>();
			ProductCoupon::start(CurrencyPremium_00220_USD002, CouponType::BOGO, CouponSource::Reward);
			if (expiry == Expiry::OnScreen)
				SaveSystem::set_double("ProductCoupon::TimeEnd", Main::CurrentTime() + 4);
			CHECK(PopupProductCoupon::show_if_pending(UISource::DebugMenu));
			auto* const widget =
			    wait_for<PopupProductCoupon>()->object().in_children<WidgetProductIAP>().get();
			CHECK(shows(widget, "Double gems!"));
			CHECK(PopupProductCoupon::ProductType() == CurrencyPremium_00220_USD002);
			run_for(5);
			set_gems(0);
			if (expiry == Expiry::WhileAway) {
				pass(DAY);
				tap(widget, "on_purchase_click", 2); // only takes the badge away
				CHECK(gems() == 0);
			}
			CHECK(bool(shows(widget, "Double gems!")) == (expiry == Expiry::None));
			tap(widget, "on_purchase_click");
			const int32_t amount = expiry == Expiry::None ? 440 : 220;
			CHECK(shows(wait_for<PopupPurchaseSuccessful>(), std::to_string(amount) + " gems"));
			CHECK(gems() == amount);
		});
}

TEST_CASE("the subscription gives 30 collections on 30 days, and a second purchase adds 30 more")
{
	static int s_num_ends = 0;
	play_at_noon([] {
		ProductSubscription& product = add_subscription();
		Period::on_currency_premium_subscription_end_event.add<+[] { ++s_num_ends; }>();
		for (const int purchases : {1, 2}) {
			set_gems(0);
			for (int i = 0; i < purchases; ++i) validate(product);
			for (int day = 0; day < 30 * purchases + 2; ++day, pass(DAY)) {
				CHECK(Period::CanCollect() == (day < 30 * purchases));
				Period::collect();
				Period::collect();
			}
			CHECK(gems() == 2250 * purchases);
			CHECK(s_num_ends == purchases);
			CHECK(Period::EndTime() == 0);
		}
		CHECK(ProductManager::get_lifetime_currency_premium_purchased() == 3 * 2250);
		CHECK(product.IsAvailable());
		reach_level(5);
		CHECK_FALSE(product.IsAvailable());
	});
}

TEST_CASE("the subscription's toasts lead to its offer and to each day's gems")
{
	play_at_noon([] {
		ProductSubscription& product = add_subscription();
		UITemplateManager::register_dormant<PopupOffer>();
		UITemplateManager::register_dormant<PopupCollect>();
		auto& offer = add_toast<ToastCurrencyPremiumSubscriptionOffer>();
		auto& collect = add_toast<ToastCurrencyPremiumSubscriptionCollect>();
		CHECK_FALSE(collect.is_relevant());
		tap_toast<ToastCurrencyPremiumSubscriptionOffer>();
		PopupOffer* const advert = wait_for<PopupOffer>();
		CHECK(shows(advert, "75 gems every day!"));
		tap(advert, "on_dismiss_click");
		CHECK(advert->IsDeclined());

		set_gems(0);
		Period::start();
		CHECK_FALSE(offer.is_relevant());
		tap_toast<ToastCurrencyPremiumSubscriptionCollect>();
		CHECK(shows(wait_for<PopupCollect>(), "You got 75 gems!"));
		CHECK(gems() == 75);
		run_until([] { return !PopupManager::is_active<PopupCollect>(); }, 6);

		PopupManager::show<PopupCollect>({UISource::DebugMenu});
		run_for(6);
		PopupCollect* const popup = wait_for<PopupCollect>(); // It stays, with nothing to collect.
		CHECK(shows(popup, "Days left: 29"));
		validate(product);
		CHECK(shows(popup, "30 more days!"));
		CHECK(shows(popup, "Days left: 59"));
		CHECK(gems() == 75);
	});
}

TEST_CASE("the sale needs a date, level 9 and a week of play; it stops coupons and its popup ends with it")
{
	play_at_noon([] {
		const auto schedule = [](double seconds) {
			CurrencyPremiumSale::END_DATE = Main::get_date(Main::CurrentTime() + seconds);
			CurrencyPremiumSale::setup();
			return CurrencyPremiumSale::IsAvailable();
		};
		CHECK(CurrencyPremiumSale::EndTime() < 0);
		pass(7 * DAY + 1);
		reach_level(8);
		CHECK_FALSE(schedule(5));
		reach_level(10);
		CHECK(schedule(5));
		ProductCoupon::select_coupon(CouponSource::Debug);
		CHECK_FALSE(ProductCoupon::IsAvailable());
		CHECK(gem_product(0).IsDiscounted());

		UITemplateManager::register_dormant<PopupCurrencyPremiumSale>();
		PopupManager::show<PopupCurrencyPremiumSale>({UISource::DebugMenu});
		auto* const popup = wait_for<PopupCurrencyPremiumSale>();
		run_for(6);
		CHECK(popup->DismissSource() == UISource::PopupCurrencyPremiumSaleTimerComplete);

		schedule(DAY);
		PopupManager::show<PopupCurrencyPremiumSale>({UISource::DebugMenu});
		tap(wait_for<PopupCurrencyPremiumSale>(), "on_get_click");
		check_shop_opens();
	});
}

TEST_CASE("the shop's toast offers cash to players who cannot pay for a candy, and animals for their treats")
{
	play_at_noon([] {
		auto& toast = *HUD::Toaster()->get<ToastProductShop>();
		CHECK_FALSE(toast.is_relevant());
		reach_level(5);
		economy_test::give(CurrencyType::Soft, 6488);
		CHECK_FALSE(toast.is_relevant());
		CurrencyManager::remove_amount(CurrencyType::Soft, balance(CurrencyType::Soft),
		                               CurrencySource::Debug);
		CHECK(toast.is_relevant());
		tap_toast<ToastProductShop>();
		CHECK(mentions(toast, "Short of cash?"));
		check_shop_opens();

		economy_test::give(CurrencyType::Treat, 1000);
		std::multiset<int32_t> weights;
		for (const auto& offer : field<std::vector<Ptr<ShopOffer>>>(toast, "offers"))
			offer->cache_weight(), weights.insert(offer->Weight());
		CHECK(weights == std::multiset{20, 80});

		pass(3 * HOUR);
		tap(HUD::Bottom(), "on_habitat_click", 2);
		economy_test::give(CurrencyType::Soft, 1e9);
		tap_toast<ToastProductShop>();
		CHECK(mentions(toast, "Trade treats"));
		check_shop_opens();
	});
}

TEST_CASE("the toast on packs shows once")
{
	play_at_noon([] {
		auto& status = add_toast<ToastProductPackShop>();
		CHECK_FALSE(status.is_relevant());
		reach_level(5);
		CHECK(status.is_relevant());
		status.show();
		status.dismiss(UISource::ToastBaseTimeOut);
		CHECK_FALSE(status.is_relevant());
	});
}

TEST_CASE("the popup about a new animal product leads to the shop")
{
	play_at_noon([] {
		reach_level(5);
		UITemplateManager::register_dormant<PopupAnimalProductAvailable>();
		const Arguments peacock{AnimalManager::get_definition(AnimalType::Peacock), UISource::DebugMenu};
		PopupManager::show<PopupAnimalProductAvailable>(peacock);
		auto* const popup = wait_for<PopupAnimalProductAvailable>();
		tap(popup, "on_dismiss_click", 0.5);
		CHECK((popup->IsDeclined() && !PopupManager::is_any_active()));
		PopupManager::show<PopupAnimalProductAvailable>(peacock);
		tap(wait_for<PopupAnimalProductAvailable>(), "on_shop_click");
		check_shop_opens();
	});
}
