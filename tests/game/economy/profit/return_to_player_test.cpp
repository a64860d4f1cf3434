// The gifts that return a share of what the player spends.
#include "engine/core/random.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/economy/profit/return_to_player_manager.h"
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_weight.h"
#include "game/enums/currency_source.h"
#include "game/enums/purchase_type.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/support/touch.h"

using namespace economy_test;
using Returns = ReturnToPlayerManager;

static void clear_board()
{
	for (const Ptr<Candy>& candy : BoardManager::get_candy()) BoardManager::remove(candy);
	while (const Ptr<CandyBox> box = BoardManager::get_candy_box()) BoardManager::remove(box);
	while (const Ptr<CurrencyBox> box = BoardManager::find<CurrencyBox>()) BoardManager::remove(box);
}

static bool has_gift()
{
	return BoardManager::get_candy_box(CandySource::ReturnToPlayer) ||
	       BoardManager::get_currency_box(CurrencySource::ReturnToPlayer);
}

static void buy_candy()
{
	clear_board();
	const auto quick_buy =
	    HUD::Bottom()->object().in_children<WidgetProductCandyQuickBuy>(/*with_inactive=*/false);
	tap(quick_buy.get(), "on_purchase_click", 0.2);
}

TEST_CASE("purchases cause gifts, one at a time, until the returned share reaches the ratio")
{
	GameFolder().play([] {
		wait_until_playable();
		engine::Random::global().set_seed(7);
		ScreenManager::show<ScreenHabitat>({UISource::DebugMenu});
		run_for(3);
		give(CurrencyType::Soft, 1000);
		const double before = coins();
		for (int purchase = 0; purchase < 12; ++purchase) buy_candy();
		CHECK(Returns::CurrencySoftSpent() == before - coins());
		REQUIRE(Returns::CurrencySoftSpent() >= 120);
		CHECK_FALSE(Returns::IsPending()); // Gifts begin at level 3.

		claim_level(3);
		run_for(0.5);
		buy_candy();
		int num_gifts = 0;
		for (; Returns::IsPending(); ++num_gifts) {
			REQUIRE(num_gifts < 40);
			CHECK(Returns::CurrencySoftReturned() < 0.75 * Returns::CurrencySoftSpent());
			clear_board();
			run_until(has_gift, 10);
			const double returned = Returns::CurrencySoftReturned();
			Returns::evaluate();
			run_until([] { return Returns::SecondsRemaining() == 0; }, 4);
			if (has_gift()) CHECK(Returns::CurrencySoftReturned() == returned); // The next gift waits.
		}
		CHECK(num_gifts >= 2);
		CHECK(Returns::CurrencySoftReturned() >= 0.75 * Returns::CurrencySoftSpent());
	});
}

TEST_CASE("feeding an animal counts as a returned share, and a nearly full board gets no gift")
{
	GameFolder().play([] {
		wait_until_playable();
		claim_level(3);
		const Ptr<Animal> tiger = adopt();
		const double rate = tiger->ProfitPerSecond();
		const auto put_candy = [] {
			return BoardManager::create_candy(CandyManager::get_definition(1), CandySource::UnitTest);
		};
		tiger->assign_feed_goal(1);
		REQUIRE(tiger->feed(put_candy()));
		CHECK(Returns::CurrencySoftReturned() == 120 * rate);

		SaveSystem::set_double("ReturnToPlayerManager::CurrencySoftSpent", 10'000);
		while (BoardManager::get_num_empty_sockets() > 1) put_candy();
		run_for(1);
		CHECK_FALSE(Returns::IsPending());
		clear_board();
		run_for(0.6);
		CHECK(Returns::IsPending());
		CHECK(Returns::CurrencySoftAccumulated() == 7500 - 120 * rate);
	});
}

TEST_CASE("the last session's income is compared with the reference, and a large debt is paid in one gift")
{
	GameFolder().play([] {
		wait_until_playable();
		PlayerManager::set_Level(3);
		Main::set_Session(3);
		const auto set = [](const std::string& name, double value) {
			SaveSystem::set_double("ReturnToPlayerManager::CurrencySoft" + name, value);
		};
		const struct {
			double gained, debt, spent, gift;
		} cases[] = {{100, 0, 1000, 0}, {40, 4, 1060, 0}, {300, 120, 900, 156}, {100, 2e9, 1000, 2.27e9}};
		for (const auto& each : cases) {
			CAPTURE(each.gained);
			set("Spent", 1000);
			set("Theoretical", 100);
			set("SessionPrevious", coins() - each.gained);
			set("Accumulated", each.debt);
			Returns::refresh();
			CHECK(Returns::CurrencySoftSpent() == each.spent);
			CHECK(Returns::PendingCurrency().value_or(CurrencyDelta()).Amount() == each.gift);
		}

		CHECK_FALSE(CurrencyWeight(CurrencyType::Treat, 1, 10).is_valid());
		give(CurrencyType::Treat, 1);
		CHECK(CurrencyWeight(CurrencyType::Treat, 1, 10).is_valid());
		CHECK_FALSE(CurrencyWeight(CurrencyType::Treat, 10).is_valid());
	});
}

TEST_CASE("gifts and the free coins of the shop count as returned, and a gift of candy also as spent")
{
	GameFolder().play([] {
		wait_until_playable();
		const auto candy = CandyManager::get_definition(3);
		const double price = ProductCandy::calculate_price_amount(candy, CurrencyType::Soft, 1);
		BoardManager::create_candy_box(candy, CandySource::ReturnToPlayer);
		CHECK(Returns::CurrencySoftSpent() == price);
		double returned = price;
		CHECK(Returns::CurrencySoftReturned() == returned);

		BoardManager::create_currency_box({CurrencyType::Soft, 7, CurrencySource::ReturnToPlayer});
		BoardManager::create_currency_box({CurrencyType::Premium, 2, CurrencySource::ReturnToPlayer});
		returned += 7 + 2 * ProductManager::get_amount_currency_soft_per_currency_premium();
		CHECK(Returns::CurrencySoftReturned() == returned);

		ProductCurrencySoft& coins = *ProductManager::get<ProductCurrencySoft>().front();
		for (const PurchaseType type : {PurchaseType::Free, PurchaseType::Default})
			ProductCurrencySoft::on_product_currency_soft_purchased_event(
			    coins, {CurrencyType::Soft, 10, CurrencySource::Debug}, type, nullptr);
		returned += ProductManager::get_amount_currency_soft_free();
		CHECK(Returns::CurrencySoftReturned() == returned);
		CHECK(Returns::CurrencySoftSpent() == price);
	});
}

TEST_CASE("a device clock that is put right while the window is minimised costs the player no gifts")
{
	GameFolder().play([] {
		wait_until_playable();
		claim_level(3);
		run_for(5);
		engine::Loop::current().pause(true);
		engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(-10 * 86400));
		engine::Loop::current().pause(false);
		run_for(3);
		CHECK(SaveSystem::get_double("ReturnToPlayerManager::CurrencySoftTheoretical") >= 0);
	});
}
