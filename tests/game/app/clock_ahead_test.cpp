// A session with the device's clock ahead, as after another system has changed it, takes nothing away from
// the player once the clock is right again.
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/shop/products/real_money/product_pack.h"
#include "tests/game/shop/offers_fixture.h"
#include "tests/support/festival.h"
#include "tests/support/touch.h"

using namespace shop;

namespace {

constexpr double YEAR = 365 * DAY;

void start_at(double hours)
{
	start_with_festivals();
	ABVariables::CANDY_SPAWN_OFFLINE_INTERVAL->var_value_changed_listener(float(HOUR / 4));
	economy_test::set_device_hours(hours);
	economy_test::wait_until_playable();
	open_store();
}

// Returns how much the meal multiplies the income.
double feed(Animal& animal)
{
	const double before = animal.ProfitPerSecond();
	animal.assign_feed_goal(1);
	BoardManager::free_up_socket();
	REQUIRE(animal.feed(BoardManager::create_candy(CandyManager::get_definition(1), CandySource::UnitTest)));
	Player::step(2);
	return animal.ProfitPerSecond() / before;
}

Ptr<Animal> tiger() { return AnimalManager::get_animal(AnimalType::Tiger); }

ProductPack* offered_pack()
{
	ProductManager::get_active_product_pack();
	Player::step(2); // A due change of packs happens in these frames.
	return ProductManager::get_active_product_pack();
}

} // namespace

TEST_CASE("a first session with the device's clock ahead takes nothing away after the next two starts")
{
	for (const double ahead : {0.0, 2 * HOUR, 10 * YEAR}) { // 0 checks that the test holds for a right clock.
		CAPTURE(ahead);
		GameFolder folder;
		folder.play([=] {
			start_at(12 + ahead / HOUR);
			economy_test::adopt();
			reach_level(15);
			unlock_festivals();
			REQUIRE(FestivalManager::IsActive());
			REQUIRE(offered_pack());
			CHECK(feed(*tiger()) == 2);
			validate(*ProductManager::get<ProductCurrencyPremium>().front());
		});
		folder.play([] { // The clock has been put right.
			start_at(12.5);
			run_for(5);
		});
		folder.play([] {
			start_at(13.5);
			CHECK(ProfitManager::OfflineSeconds() == doctest::Approx(HOUR).epsilon(0.01));
			CHECK(ProfitManager::OfflineProfit() > 0.9 * HOUR * tiger()->ProfitPerSecondNoTimedBonus());
			wait_for<PopupWelcomeBack>()->dismiss(UISource::DebugMenu);
			REQUIRE(BoardManager::find<CandyBox>());
			CHECK(BoardManager::find<CandyBox>()->CandySource() == CandySource::Offline);
			CHECK(FestivalManager::IsActive());
			CHECK(ProfitBoostManager::SecondsUntilBonusAvailable() <= 7 * DAY);
			CHECK(LuckyEventManager::SecondsUntilNextEvent() <= 900);
			REQUIRE(offered_pack());
			CHECK(offered_pack()->SecondsRemaining() <= offered_pack()->Duration());
			pass(HOUR); // The meals of the first session have ended.
			CHECK(feed(*tiger()) == 2);
		});
		folder.play([] {
			start_at(12 + 8 * 24);
			CHECK(ProductManager::get<ProductPack>(ProductTypeIAP::PackFirstWeek)->is_valid());
			CHECK(ProductManager::IsPremiumPackAvailable());
		});
	}
}

static void start_as_time_cheater()
{
	start_at(12);
	economy_test::adopt();
	reach_level(15);
	SaveSystem::set_int("Main::TimeCheatCount", ABVariables::TIME_CHEAT_COUNT.Value());
}

TEST_CASE("a time cheater waits a month at most for a clock that was ahead, not the years of a broken one")
{
	const struct {
		double days_ahead;
		double days_until_return; // after the clock has been put right
		bool has_ended;           // whether the player earns again by then
	} CASES[] = {{20, 1.1, false}, {40, 1.1, true}, {40, 12, true}, {3650, 1.1, true}};
	for (const auto& [days_ahead, days_until_return, has_ended] : CASES) {
		CAPTURE(days_ahead);
		CAPTURE(days_until_return);
		GameFolder folder;
		folder.play(&start_as_time_cheater);
		for (const double hours : {13 + days_ahead * 24, 14.0}) folder.play([=] { start_at(hours); });
		folder.play([=] {
			start_at(14 + days_until_return * 24);
			REQUIRE(Main::IsTimeCheater());
			const double before = coins();
			run_for(60);
			CHECK((coins() > before) == has_ended);
			CHECK((LuckyEventManager::SecondsUntilNextEvent() <= 900) == has_ended);
		});
	}
}

TEST_CASE("a time cheater's last logout survives starts with the device's clock years behind")
{
	GameFolder folder;
	folder.play(&start_as_time_cheater);
	for (const double hours : {13.0, 14.0}) folder.play([=] { start_at(hours - 20 * YEAR / HOUR); });
	folder.play([] {
		start_at(15);
		CHECK(ProfitManager::OfflineSeconds() == doctest::Approx(3 * HOUR).epsilon(0.01));
		CHECK(Main::SecondsSinceInstall() < DAY);
	});
}
