// Crate products, the free crate offer and the random pools, none of which the shipped shop has.
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/shop/product_random_pool.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/products/widget_product_reward_bundle.h"
#include "game/tutorials/notifications/notification_kinds.h"
#include "tests/game/shop/offers_fixture.h"
#include "tests/support/touch.h"

#include <cmath>

using namespace shop;

namespace {

ProductRewardBundle& author_crate(const char* key, TierType tier, CurrencyType currency, double price)
{
	auto& crate = author<ProductRewardBundle>(key, "products_reward");
	field<TierType>(crate, "tier_type") = tier;
	field<ShopCategory>(crate, "shop_category") = ShopCategory::RewardBundle;
	field<CurrencyDelta>(crate, "price") = {currency, price, crate.CurrencySource()};
	field<CurrencyDelta>(crate, "price_free") = {CurrencyType::Free, 1, crate.CurrencySource()};
	return crate;
}

std::pair<int32_t, int32_t> stock()
{
	int32_t total = 0;
	const int32_t available = ProductManager::get_num_products_reward_free_available(total);
	return {available, total};
}

} // namespace

TEST_CASE("crates: saving claims a bought crate, and an empty crate is refunded")
{
	play([] {
		auto& gold = author_crate("Gold", TierType::Gold, CurrencyType::Premium, 40);
		auto& empty = author_crate("Empty", TierType::Invalid, CurrencyType::Premium, 40);
		ProductManager::setup();
		set_gems(40);
		CHECK_FALSE(empty.purchase({}));
		CHECK(gems() == 40);
		REQUIRE(gold.purchase({}));
		CHECK(gems() == 0);
		CHECK(ProductManager::PurchaseHistoryReceipts().back().ends_with("[Gold] Price: 40 Premium"));
		CHECK_FALSE(gold.Rewards()->IsClaimed());
		Main::save();
		CHECK(gold.Rewards()->IsClaimed());
	});
}

TEST_CASE("crates: free crates follow their order of tiers, and become available one after another")
{
	static int s_num_announced = 0;
	play([] {
		auto& bronze = author_crate("Bronze", TierType::Bronze, CurrencyType::Free, 1);
		auto& silver = author_crate("Silver", TierType::Silver, CurrencyType::Free, 1);
		auto& gold = author_crate("Gold", TierType::Gold, CurrencyType::Premium, 40);
		ABVariables::SHOP_PRODUCT_REWARD_FREE_COOLDOWN->var_value_changed_listener(10.f);
		ProductManager::on_product_reward_bundle_free_available_event.add<+[] { ++s_num_announced; }>();
		ProductManager::setup();
		const auto claim = [](ProductRewardBundle& expected) {
			CHECK(ProductManager::get_product_reward_bundle_free() == &expected);
			return expected.purchase({PurchaseType::Free});
		};
		CHECK(ProductManager::get_products(ShopCategory::RewardBundle) ==
		      std::vector<ProductBase*>{&bronze, &gold});
		CHECK(stock() == std::pair(1, 1));
		const NotificationProductRewardFree reminder;
		CHECK_FALSE(reminder.IsSchedulable());
		CHECK(claim(bronze));
		CHECK(reminder.IsSchedulable());
		CHECK((reminder.DateToFire().to_utc() - Main::Date()).total_seconds() == doctest::Approx(10));
		CHECK(stock() == std::pair(0, 2));
		CHECK_FALSE(claim(bronze));
		CHECK(bronze.get_unavailable_text_flyoff().starts_with("Come back in"));
		CHECK(SaveSystem::get_double("ProductManager::TimeResetProductRewardBundle01") ==
		      Main::CurrentTime() + 20);

		engine::SceneObject& widget =
		    engine::Templates::instantiate("WidgetProductRewardBundle", *PopupManager::SceneObject());
		widget.get<WidgetProductRewardBundle>()->populate(&bronze);
		run_for(0.5);
		tap(widget.get<WidgetProductRewardBundle>().get(), "on_purchase_unavailable_click");
		CHECK(shows(FlyoffManager::Data(), engine::Texts::get("PHRASE_NOT_READY")));

		run_for(11);
		CHECK(s_num_announced == 2); // once at the set-up, once when the stock was refilled
		CHECK(stock() == std::pair(1, 2));
		run_for(10);
		CHECK(stock() == std::pair(2, 2));
		CHECK(claim(bronze));
		CHECK(stock() == std::pair(1, 2));
		CHECK(std::round(ProductManager::get_next_active_cooldown_product_reward_free()) == 10);
		CHECK(claim(silver));
		CHECK(stock() == std::pair(0, 2));
	});
}

TEST_CASE("random pools: a product has a weight only if no reason excludes it")
{
	using enum ProductType;
	const struct {
		ProductRandomEntryWeightFactors factors;
		int32_t reason;
	} cases[] = {
	    {{.IsAnimalAvailableOnDisk = true, .ProductType = Animal}, 1},
	    {{.ProductType = Animal}, 3},
	    {{.IsAnimalAvailableOnDisk = true, .IsAnimalUnlocked = true, .ProductType = Animal}, 0},
	    {{.IsEggWaitingForAssetBundle = true, .PlayerLevelRequirement = 1, .ProductType = Egg}, 4 | 8 | 32},
	    {{.PlayerLevelRequirement = 1, .ProductType = CurrencyTreat}, 16 | 32 | 64},
	    {{.PlayerLevelRequirement = 1, .ProductType = Candy}, 32},
	    {{.ProductType = Candy}, 0}};
	for (auto [factors, expected] : cases) {
		factors.Weight = 7;
		ProductRandomWeightReason reason;
		CHECK(factors.calculate_weight(reason) == (expected == 0 ? 7 : 0));
		CHECK(int32_t(reason) == expected);
	}
}

TEST_CASE("random pools: a purchase sells the category out until the next draw, which is saved")
{
	play([] {
		constexpr ShopCategory SLOT = ShopCategory::Random_00_00;
		auto& treats = author<ProductCurrencyTreat>("Treats", "products_currency_treat");
		field<std::string>(treats, "unique_id") = "Treats";
		field<ShopCategory>(treats, "shop_category") = SLOT;
		field<int32_t>(treats, "weight") = 1;
		field<CurrencyDelta>(treats, "price") = {CurrencyType::Premium, 1, treats.CurrencySource()};
		field<CurrencyDelta>(treats, "currency_delta") = {CurrencyType::Treat, 2, treats.CurrencySource()};
		ProductManager::setup();
		const auto make_pool = [&] {
			return std::make_shared<ProductRandomPool>(SLOT, ProductManager::get<ProductStandard>());
		};
		ProductManager::ProductRandomPools() = {make_pool()};
		ProductRandomPool& pool = *ProductManager::get_product_random_pool(&treats);
		CHECK(pool.select_product_active() == nullptr); // The player has never had a treat.

		set_gems(5);
		AnimalManager::set_IsEvolutionUnlocked(true);
		CHECK(treats.purchase({}));
		CHECK_FALSE(treats.IsAvailable());
		CHECK(make_pool()->ProductActive() == nullptr);
		CHECK(pool.select_product_active() == &treats);
		CHECK(treats.IsAvailable());
		CHECK(make_pool()->ProductActive() == &treats);
	});
}
