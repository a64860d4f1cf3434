// Each festival's perk does what its text promises, and only while the festival is active.
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/animal_weights.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/enums/animal_category.h"
#include "game/enums/animal_source.h"
#include "game/enums/animal_type.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/rewards/reward_definition_kinds.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/products/candies/product_candy.h"
#include "tests/game/events/festival_fixture.h"

using namespace festival;
using doctest::Approx;

template<class Draw> static double mean(Draw draw)
{
	constexpr int DRAWS = 3000;
	double sum = 0;
	for (int i = 0; i < DRAWS; ++i) sum += double(draw());
	return sum / DRAWS;
}

static Ptr<LuckyEvent> lucky_event(LuckyEventType type)
{
	return LuckyEventManager::create_lucky_event(LuckyEventManager::get_definition(type, /*is_deluxe=*/false),
	                                             LuckyEventSource::UnitTest);
}

static double canine_profit() { return AnimalManager::get_animal(AnimalType::WolfDire)->Profit(); }
static double tortoise_cycle() { return AnimalManager::get_animal(AnimalType::Tortoise)->Maturation(); }
static double lucky_profit() { return lucky_event(LuckyEventType::AnimalProfit)->Amount(); }
static double lucky_seconds() { return lucky_event(LuckyEventType::AutoMerge)->Duration(); }
static double box_interval() { return mean(&CandyManager::get_online_interval); }
static double box_level() { return mean(&CandyManager::get_random_candy_level); }

static double egg_seconds()
{
	const Ptr<Egg> egg = EggManager::create_egg(EggType::Basic_03_05, EggSource::Debug);
	egg->start_incubation();
	return egg->SecondsRemaining();
}

static double egg_rarity()
{
	return mean([] { return int(EggManager::get_definition_random(AnimalCategory::Invalid)->RarityMin()); });
}

static double candy_price()
{
	return ProductCandy::calculate_price_amount(CandyManager::DefinitionMax(), CurrencyType::Soft, 1);
}

static double dragon_weight()
{
	AnimalCategoryWeight dragons(AnimalCategory::Dragon, 10);
	dragons.cache_weight();
	return dragons.Weight();
}

static double wheel_gems()
{
	const auto gems = std::make_shared<RewardDefinitionCurrency>(CurrencyType::Premium, 10.0, 10.0);
	return RewardCurrency::build_currency(gems, RewardSource::FortuneWheel).Amount();
}

TEST_CASE("festival: each perk of the rotation starts and ends with the active days of a running game")
{
	const struct {
		int week;
		double (*measure)();
		double factor;
		double offset = 0;
	} CASES[] = {
	    {0, &canine_profit, 2},      {1, &egg_seconds, 1, -3600}, {2, &candy_price, 0.8},
	    {3, &lucky_profit, 1.5},     {4, &dragon_weight, 3},      {5, &box_interval, 1, -5},
	    {7, &wheel_gems, 2},         {8, &egg_rarity, 1.24},      {9, &box_level, 1, 1},
	    {10, &lucky_seconds, 1, 30}, {11, &tortoise_cycle, 2},
	};
	GameFolder folder;
	make_veteran(folder);
	folder.play([&] {
		start_on(-0.5);
		AnimalManager::create_animals({AnimalType::WolfDire, AnimalType::Tortoise}, AnimalSource::UnitTest);
		run_to_habitat();
		for (const auto& each : CASES) {
			CAPTURE(each.week);
			const auto measure_on = [&](double number) {
				return_on(each.week * 7 + number);
				run_for(1.5);
				return each.measure();
			};
			const double plain = measure_on(-0.5);
			CHECK(measure_on(1) == Approx(plain * each.factor + each.offset).epsilon(0.04));
			CHECK(measure_on(5.5) == Approx(plain).epsilon(0.04));
		}
	});
}

TEST_CASE("festival: the perk for time away raises what a start pays, and not the income after it")
{
	constexpr double HOUR = 3600;
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		start_on(6 * 7 + 1); // the Frost Fair
		AnimalManager::create_animal(AnimalType::WolfDire, AnimalSource::UnitTest);
		run_to_habitat();
		run_for(1);
	});
	folder.play([] {
		start_on(6 * 7 + 1 + HOUR / DAY);
		run_for(1);
		CHECK(CurrencyManager::get_amount(CurrencyType::Soft) ==
		      Approx(1.5 * HOUR * ProfitManager::ProfitPerSecond()).epsilon(0.04));
	});
}
