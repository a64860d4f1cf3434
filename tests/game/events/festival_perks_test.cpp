// Each festival's perk does what its text promises, and only while the festival is active.
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/animal_weights.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/animal_type.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_definition.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/screen_manager.h"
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

static double candy_price()
{
	ScreenManager::show<ScreenHabitat>({UISource::DebugMenu});
	run_until([] { return HUD::Bottom()->IsBoardIdle(); }, 5);
	return ProductManager::get_first<ProductCandyQuickBuy>()->PriceAmount();
}

static double animal_price()
{
	ScreenManager::show<ScreenShop>({UISource::DebugMenu});
	run_until([] { return ScreenManager::is_idle<ScreenShop>(); }, 5);
	return ProductManager::get_active_product_animals_unacquired().at(0)->PriceAmount();
}

// The chance that the next egg hatches an Epic or Legendary animal.
static double top_chance()
{
	EggManager::Candidates candidates =
	    EggManager::get_candidates(EggManager::create_egg(EggType::Basic_01_05, EggSource::Debug));
	WeightedObjectHelper::cache_weights(candidates);
	double top = 0, all = 0;
	for (const AnimalTypeWeight& candidate : candidates) {
		all += candidate.Weight();
		if (AnimalManager::get_rarity(candidate.AnimalType()) >= Rarity::Epic) top += candidate.Weight();
	}
	return top / all;
}

static double gems_in(const std::vector<Ptr<RewardBase>>& rewards)
{
	double gems = 0;
	for (const Ptr<RewardBase>& reward : rewards)
		if (const auto* const currency = dynamic_cast<const RewardCurrency*>(reward.get());
		    currency && currency->CurrencyType() == CurrencyType::Premium)
			gems += currency->Amount();
	return gems;
}

static double wheel_gems() { return gems_in(FortuneWheelManager::create_rewards()); }
static double level_gems()
{
	return gems_in(PlayerManager::create_rewards(11, 12, RewardSource::LevelUpPlayer)->Rewards());
}

TEST_CASE("festival: each perk starts and ends with its festival's active days while the game runs")
{
	const struct {
		int week;
		double (*measure)();
		double factor;
		double offset = 0;
	} CASES[] = {
	    {0, &canine_profit, 2},      {1, &animal_price, 0.8},  {2, &candy_price, 0.8},
	    {3, &lucky_profit, 1.5},     {4, &top_chance, 2.13},   {5, &box_interval, 1, -5},
	    {7, &wheel_gems, 2},         {8, &level_gems, 2},      {9, &box_level, 1, 1},
	    {10, &lucky_seconds, 1, 30}, {11, &tortoise_cycle, 2},
	};
	GameFolder folder;
	make_veteran(folder);
	folder.play([&] {
		start_on(-0.5);
		HabitatManager::acquire_habitat(HabitatType::MountainPurple);
		AnimalManager::create_animals(HabitatManager::get_animal_types(HabitatType::GrasslandMeadow),
		                              AnimalSource::UnitTest);
		AnimalManager::create_animals({AnimalType::WolfDire, AnimalType::Tortoise, AnimalType::GoatMountain},
		                              AnimalSource::UnitTest);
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

TEST_CASE("festival: lucky events of Lucky Stars give exactly half as much again, in whole numbers")
{
	static constexpr LuckyEventType TYPES[] = {LuckyEventType::AnimalProfit, LuckyEventType::CandyPlural,
	                                           LuckyEventType::CurrencyPremium};
	GameFolder folder;
	make_veteran(folder);
	folder.play([] {
		const auto amounts = [] {
			std::map<std::string, double> amounts;
			for (const Ptr<LuckyEventDefinition>& definition :
			     field<std::vector<Ptr<LuckyEventDefinition>>>(*LuckyEventManager::Data(), "definitions"))
				if (std::ranges::count(TYPES, definition->LuckyEventType()) > 0)
					amounts[definition->UniqueID()] =
					    LuckyEventManager::create_lucky_event(definition, LuckyEventSource::UnitTest)
					        ->Amount();
			return amounts;
		};
		start_on(3 * 7 - 0.5);
		const std::map<std::string, double> plain = amounts();
		return_on(3 * 7 + 1);
		for (const auto& [kind, amount] : amounts()) {
			CAPTURE(kind);
			CHECK(amount == 1.5 * plain.at(kind));
			CHECK(amount == std::floor(amount));
		}
	});
}

TEST_CASE("festival: the perk for rare hatches applies to exactly the Epic and Legendary species")
{
	play_initial([] {
		const auto& festivals = Festivals::get_definitions();
		const auto dance =
		    std::ranges::find(festivals, FestivalType::Dragon_03, &FestivalDefinition::FestivalType);
		for (const Ptr<AnimalDefinition>& species : AnimalManager::get_definitions()) {
			CAPTURE(species->UniqueID());
			CHECK((*dance)->Perk()->is_relevant(species->AnimalType()) ==
			      (species->Rarity() >= Rarity::Epic));
		}
	});
}

TEST_CASE("festival: the perk for time away raises the profit paid at the start, and not the income after it")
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
