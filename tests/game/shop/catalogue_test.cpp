// The purchase steps that all products share, and the catalogue's history, shop levels and price tiers.
#include "game/ads/incentivize_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_meta_data.h"
#include "game/shop/product_queries.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/candies/product_candy_upgrade.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "tests/game/shop/shop_fixture.h"

#include <set>

using namespace shop;

namespace {

// A product that only counts its deliveries, and fails to deliver if `is_deliverable` is false.
class TestProduct : public ProductStandard {
	COMPONENT(TestProduct, ProductStandard)
	game::CurrencySource CurrencySource() const override { return game::CurrencySource::ProductEgg; }
	game::ProductType ProductType() const override { return game::ProductType::Egg; }

	bool is_deliverable = true;
	int num_delivered = 0;
	int num_announced = 0;

protected:
	bool deliver(const Arguments&, Arguments&) override { return is_deliverable && ++num_delivered; }
	void send_product_purchased_event(const CurrencyDelta&, ValidationBehavior*, const Arguments&) override
	{
		++num_announced;
	}
};

template<class T> T& author_for_gems(const char* key, double price, const char* list = nullptr)
{
	T& product = author<T>(key, list);
	field<CurrencyDelta>(product, "price") = {CurrencyType::Premium, price, product.CurrencySource()};
	return product;
}

} // namespace

TEST_CASE("a purchase takes the price and delivers, or leaves the wallet as it was")
{
	play([] {
		TestProduct& product = author_for_gems<TestProduct>("Test", 30);
		ProductManager::setup();
		set_gems(20);
		CurrencyManager::add_amount(CurrencyType::Premium, 9, CurrencySource::IAP);
		CHECK_FALSE(product.purchase({})); // The player has two kinds of gems, together one too few.
		CHECK(gems() == 29);

		CurrencyManager::add_amount(CurrencyType::Premium, 2, CurrencySource::IAP);
		product.is_deliverable = false;
		CHECK_FALSE(product.purchase({}));
		CHECK(product.CurrencyPremiumReceipt().size() == 2);
		CHECK(gems() == 31);

		product.is_deliverable = true;
		field<int32_t>(product, "player_level_requirement") = 2;
		CHECK_FALSE(product.purchase({}));
		reach_level(2);
		CHECK_FALSE(product.purchase({PurchaseType::Free})); // The product has no free price.
		CHECK(product.NumPurchases() + product.num_delivered + product.num_announced == 0);

		CHECK(product.purchase({}));
		CHECK(gems() == 1);
		field<CurrencyDelta>(product, "price_free") = {CurrencyType::Free, 1, product.CurrencySource()};
		product.toggle_free(true);
		CHECK(product.purchase({PurchaseType::Free}));
		CHECK(gems() == 1);
		CHECK(product.PriceAmount() == 30); // free only once
		CHECK(product.num_delivered == 2);
		CHECK(product.num_announced == 2);
		CHECK(SaveSystem::get_int("TestNumPurchases") == 2);
		CHECK(SaveSystem::get_int("TestNumPurchasesFree") == 1);
		CHECK(SaveSystem::get_double("TestLastPurchaseDateFree") == Main::CurrentTime());
		CHECK(product.NumPurchasesSale() == 0);
	});
}

TEST_CASE("prices round halves to even, and only 75 gems or more need confirming")
{
	play([] {
		TestProduct& product = author_for_gems<TestProduct>("Test", 1);
		field<bool>(product, "is_confirmation_required") = true;
		ProductManager::setup();
		for (const auto [authored, price] : {std::pair(2.5, 2), {3.5, 4}, {74.5, 74}, {75, 75}}) {
			product.setup_price(authored);
			product.refresh();
			CHECK(product.PriceAmount() == price);
			CHECK(product.IsConfirmationRequired() == (price == 75));
		}
	});
}

TEST_CASE("the shipped products have unique save keys, valid prices, and a place in the right lists")
{
	play([] {
		const auto all = ProductManager::get<ProductBase>();
		const auto standard = ProductManager::get<ProductStandard>();
		CHECK(all.size() == ProductManager::SceneObject()->all_in_children<ProductBase>().size());
		std::set<std::string> keys;
		for (ProductBase* const product : all) {
			INFO(product->ClassName(), " ", product->SaveKeyBase());
			CHECK_FALSE(product->SaveKeyBase().empty());
			CHECK(keys.insert(product->SaveKeyBase()).second);
			if (const auto* const iap = dynamic_cast<ProductIAP*>(product))
				CHECK(ProductManager::get_product(iap->ProductTypeIAP()) == iap);
			for (const auto& list : ProductManager::Catalogue()) {
				const auto count = std::ranges::count(list.products, engine::Ref(product));
				CHECK(count <= int(product->is_a(list.class_name)));
				if (list.class_name == product->class_name()) CHECK(count == 1);
			}
			const auto* const priced = dynamic_cast<ProductStandard*>(product);
			if (!priced) continue;
			CHECK(std::ranges::count(standard, priced) == 1);
			if (priced->IsFree()) CHECK(priced->PriceFree().IsValid());
			if (priced->IsPriceToken()) CHECK(priced->Price().CurrencySource() == priced->CurrencySource());
		}
		for (const ProductCurrencyPremium* const product : ProductManager::get<ProductCurrencyPremium>())
			CHECK(product->IsVanilla());
		open_store();
		for (const hadrix::IAPOffer& offer : IAPManager::Offers)
			CHECK(ProductManager::find_all<ProductBase>([&](const ProductBase& product) {
				      const auto* const iap = dynamic_cast<const ProductIAP*>(&product);
				      return iap && iap->Offer() == &offer;
			      }).size() == 1);
		CHECK(all.size() - standard.size() == IAPManager::Offers.size());

		const auto bundles = ProductManager::get<ProductCurrencySoft>();
		REQUIRE(bundles.size() == 6);
		for (int32_t order = 0; order < 6; ++order) CHECK(bundles[size_t(order)]->SortOrder() == order);
		CHECK(bundles[0]->PriceCached().IsCurrencyPremium());
		CHECK(bundles[5]->IsBestDeal());
		const auto coins_per_gem = [&](int32_t order, int32_t level) {
			return ProductManager::get_amount_currency_soft(order, level) /
			       bundles[size_t(order)]->PriceCached().Amount();
		};
		for (int32_t level = ProductManager::get_shop_level(PlayerManager::MaxLevel()); level >= 0; --level) {
			INFO("shop level ", level);
			for (int32_t order = 1; order < 6; ++order)
				CHECK(coins_per_gem(order, level) > coins_per_gem(order - 1, level));
			if (level == 0) break;
			CHECK(coins_per_gem(0, level) > coins_per_gem(0, level - 1));
			CHECK(ProductManager::get_amount_currency_soft_free(level) >
			      ProductManager::get_amount_currency_soft_free(level - 1));
			CHECK(ProductManager::get_amount_currency_soft_video(level) >
			      ProductManager::get_amount_currency_soft_video(level - 1));
		}
		CHECK(ProductManager::get_first<ProductCandyQuickBuy>()->Amount() == 1);
		CHECK(ProductManager::PlayerLevelRequirementShop() <=
		      ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT.Value());

		reach_level(20);
		CHECK_FALSE(ProductManager::is_any_available<ProductCandyUpgrade>());
		CHECK_FALSE(ProductManager::is_any_available<ProductWelcomeBack>());
	});
}

TEST_CASE("shop levels follow the player's level and choose the coin amounts")
{
	static std::vector<std::pair<int32_t, int32_t>> s_changes;
	play([] {
		ABVariables::SHOP_LEVEL_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener("15|25|35");
		ABVariables::SHOP_LEVEL_CURRENCY_SOFT_01->var_value_changed_listener("100|200");
		ProductManager::setup();
		for (const auto [player, shop] : {std::pair(1, -1), {14, -1}, {15, 0}, {24, 0}, {25, 1}, {800, 2}})
			CHECK(ProductManager::get_shop_level(player) == shop);
		for (const auto [shop, amount] : {std::pair(-1, 100), {0, 100}, {1, 200}, {9, 200}})
			CHECK(ProductManager::get_amount_currency_soft(1, shop) == amount);
		CHECK(ProductManager::get_amount_currency_soft(6, 0) == -1);
		CHECK(ProductManager::get_tapjoy_user_tags(3) == std::vector<std::string>{"TapjoyShopLevel_03"});

		ProductManager::set_not_enough_currency_viewed(CurrencyType::Treat);
		CHECK(ProductManager::is_not_enough_currency_viewed(CurrencyType::Festival)); // Both share one flag.
		CHECK_FALSE(ProductManager::IsShopUnlocked());
		ProductManager::set_not_enough_currency_viewed(CurrencyType::Soft);
		ProductManager::refresh();
		CHECK(ProductManager::IsShopUnlocked());

		constexpr auto note = +[](int32_t from, int32_t to) { s_changes.emplace_back(from, to); };
		ProductManager::on_shop_level_changed_event.add<note>();
		ProductManager::set_shop_level(30);
		ProductManager::set_shop_level(31);
		CHECK(s_changes == decltype(s_changes){{-1, 1}});
		CHECK(ProductManager::get_player_level_requirement_shop_level_up() == 35);
		ProductManager::set_shop_level(35);
		CHECK(IncentivizeManager::UserTags() == std::set<std::string>{"TapjoyShopLevel_02"});
	});
}

TEST_CASE("the smallest coin bundle is free once on each shop level, also across a restart")
{
	const auto bundle = [] { return ProductManager::get_first<ProductCurrencySoft>(); };
	GameFolder folder;
	play(folder, [&] {
		reach_level(4);
		set_best_profit(0);
		CHECK_FALSE(bundle()->IsAvailable());
		set_best_profit(10);
		set_coins(0);
		CHECK(bundle()->purchase({PurchaseType::Free}));
		CHECK(coins() == ProductManager::get_amount_currency_soft_free(0));
		CHECK_FALSE(SaveSystem::get_bool("ProductCurrencySoft::IsFreeClaimed000", true));
		CHECK(bundle()->PriceAmount() == 220);
	});
	play(folder, [&] {
		CHECK_FALSE(bundle()->IsFree());
		// As before the first refresh, the free bundle of this shop level is not claimed yet.
		ProductManager::set_shop_level(1);
		bundle()->refresh();
		ProductManager::refresh();
		CHECK_FALSE(bundle()->IsFree());
		CHECK(bundle()->CurrencyAmount() == ProductManager::get_amount_currency_soft(0));
		set_gems(1000);
		PlayerManager::set_Level(6);
		ProductManager::set_shop_level(); // makes the bundle free, while the shop still shows its price
		CHECK_FALSE(bundle()->purchase({PurchaseType::Default}));
		CHECK(gems() == 1000);
		CHECK(bundle()->IsFree());
	});
}

TEST_CASE("the exchange charges a gem for each 144 seconds of the best profit")
{
	play([] {
		const struct {
			double profit, shortfall, gems;
		} cases[] = {{10, 14'400, 10},   {10, 14'401, 11}, {10, 1, 1},
		             {10, 1e10, 20'000}, {0, 288, 2},      {10, 0, -1}};
		for (const auto& each : cases) {
			set_best_profit(each.profit);
			CHECK(ProductCurrencySoftExchange::get_currency_premium_conversion(each.shortfall) == each.gems);
		}
		// No coins are missing.
		CHECK_FALSE(ProductManager::get_first<ProductCurrencySoftExchange>()->purchase({}));
	});
}

TEST_CASE("the welcome-back offer ends after too many declines in a row")
{
	play([] {
		ABVariables::PRODUCT_WELCOME_BACK_PRICE->var_value_changed_listener(5.f);
		ProductManager::setup();
		reach_level(7);
		ProductWelcomeBack& product = *ProductManager::get_first<ProductWelcomeBack>();
		for (int i = 0; i < 14; ++i) product.decline();
		set_coins(0);
		product.update_delta(3000);
		CHECK(product.purchase({}));
		CHECK(coins() == 3000);
		for (int i = 0; i < 15; ++i) {
			CHECK(product.IsAvailable());
			product.decline();
		}
		CHECK_FALSE(product.IsAvailable());
	});
}

TEST_CASE("the purchase history keeps the newest hundred, and skips products that no longer exist")
{
	GameFolder folder;
	play(folder, [] {
		auto& treats = author_for_gems<ProductCurrencyTreat>("Treats", 3, "products_currency_treat");
		field<CurrencyDelta>(treats, "currency_delta") = {CurrencyType::Treat, 2, treats.CurrencySource()};
		ProductManager::setup();
		ProductManager::refresh();
		set_gems(500);
		auto& exchange = *ProductManager::get_first<ProductCurrencySoftExchange>();
		for (int shortfall = 1; shortfall <= 100; ++shortfall) {
			exchange.set_Shortfall(shortfall);
			REQUIRE(exchange.purchase({}));
		}
		REQUIRE(treats.purchase({}));
		CHECK(CurrencyManager::get_amount(CurrencyType::Treat) == 2);
		CHECK(ProductManager::PurchaseHistory().size() == 100);
		CHECK(ProductManager::get_last_product_purchased<ProductCurrencyTreat>() == &treats);
	});
	play(folder, [] {
		CHECK(ProductManager::PurchaseHistory().size() == 99);
		const auto& receipts = ProductManager::PurchaseHistoryReceipts();
		REQUIRE(receipts.size() == 100);
		CHECK(receipts.front() == "Currency: $2 [CurrencySoftExchange] Price: 1 Premium");
		CHECK(receipts.back() == "Currency: Treats [CurrencyTreat] Price: 3 Premium");

		const char* const KEY = "ProductManager::PurchaseHistoryReceipts";
		SaveSystem::set_string(KEY, SaveSystem::get_string(KEY) + "|newest");
		ProductManager::setup();
		CHECK(receipts.size() == 100);
		CHECK(receipts.back() == "newest");
	});
}

TEST_CASE("a real-money product grants once for each receipt, even if the products were set up twice")
{
	play([] {
		const auto store = open_store();
		ProductManager::setup();
		set_gems(0);
		IAPManager::Offers[1].Price = "US$4.99";
		CHECK(store[1]->purchase({}));
		CHECK(gems() == 0);
		run_for(1);
		CHECK(gems() == 630);
		CHECK(ProductManager::num_purchases<ProductCurrencyPremium>() == 1);
		CHECK(ProductManager::HasPurchasedProductIAP());
		CHECK(ProductManager::TotalIAPUSD() == 4.99f);
		CHECK(ProductManager::get_lifetime_currency_premium_purchased() == 630);
		CHECK(ProductManager::PurchaseHistoryReceipts() ==
		      std::vector<std::string>{
		          "IAP:  [CurrencyPremium_00630_USD005] Amount: 630 Price: US$ 4.99 USD: 4.99"});

		CHECK(store[1]->Appraisal() == "US$ 5.99");
		IAPManager::Offers[0].Price = "€1,99";
		CHECK(store[0]->DisplayPrice() == "€1,99");
		CHECK(store[0]->Appraisal() == "€1,99");
		IAPManager::Offers[0].Price = "1,99 €";
		CHECK(store[0]->DisplayPrice() == "1,99 €");
		CHECK(store[0]->Appraisal() == "1,99 €");
		CHECK(ProductMetaData(store[0], CouponType::BOGO, UISource::DebugMenu).CurrencyDelta()->Amount() ==
		      440);
		CHECK(
		    ProductMetaData(store[0], CouponType::Discount, UISource::DebugMenu).CurrencyDelta()->Amount() ==
		    220);
	});
}

TEST_CASE("a purchase raises the price tier, and the next start takes a part of the rise back")
{
	using enum PriceTier;
	for (const auto [usd, tier] :
	     {std::pair(0.f, One), {4.98f, Three}, {4.99f, Five}, {5.5f, Five}, {500.f, Hundred}})
		CHECK(ProductManager::get_price_tier(usd) == tier);
	GameFolder folder;
	play(folder, [] {
		const auto store = open_store();
		CHECK(ProductManager::PriceTierTarget() == Five);
		validate(*store[1]);
		CHECK(ProductManager::get_price_tier() == TwentyFive);
	});
	play(folder, [] {
		CHECK(ProductManager::get_price_tier() == Seven);
		const auto store = open_store();
		validate(*store[0]);
		CHECK(ProductManager::PriceTierTarget() == Three); // between 1.99 and 4.99
		CHECK(ProductManager::HighestIAPUSD() == 4.99f);
		validate(*store[2]);
		CHECK(ProductManager::PriceTierTarget() == Five); // the median
		CHECK(ProductCurrencyPremium::get_product(store, Three) == store[1]);

		ProductManager::set_price_tier(PriceTier(17));
		CHECK(ProductManager::get_price_tier() == Hundred);
		ProductManager::set_price_tier(One);
		CHECK(ProductManager::get_price_tier() == Eighty);
	});
}

TEST_CASE("products are found by type and by a part of their name")
{
	using QuibHelper::contains_product;
	play([] {
		ProductCurrencyPremium& unsold = author<ProductCurrencyPremium>("Unsold");
		field<ProductTypeIAP>(unsold, "product_type") = ProductTypeIAP::PackDragon;
		ProductBase* const candy = ProductManager::get_first<ProductCandyQuickBuy>();
		const std::vector<ProductBase*> products = {nullptr, candy, &unsold, open_store()[0]};
		CHECK(contains_product(products, ProductType::Candy));
		CHECK_FALSE(contains_product(products, ProductTypeIAP::PackWolf));
		for (const char* const text : {"Cand", "00220", "gems_2"}) CHECK(contains_product(products, text));
		for (const char* const text : {"Dragon", ""}) CHECK_FALSE(contains_product(products, text));

		CHECK(ProductManager::get<ProductCandy>().empty()); // the quick-buy has a list of its own
		set_best_profit(1);
		CHECK(ProductManager::get_products(ShopCategory::CurrencySoft_01).size() == 3);
	});
}
