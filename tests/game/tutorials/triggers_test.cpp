#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/game/tutorials/tutorial_fixture.h"

using namespace tutorial_test;

namespace {

enum class Outcome { Shown, Skipped, Waiting };

void give(CurrencyType type, double amount)
{
	CurrencyManager::add_amount(type, amount, CurrencySource::Debug);
}
template<class T> void open() { ScreenManager::show<T>({UISource::DebugMenu}); }

// At the shipped level, video offers open by themselves and keep every step waiting.
void reach_offerwall_level()
{
	hadrix::ABVariables::TUTORIAL_OFFERWALL_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(11);
	level_up();
}

void spin_wheel_once()
{
	give(CurrencyType::TokenFortuneWheel, 2);
	CurrencyManager::remove_amount(CurrencyType::TokenFortuneWheel, 1, CurrencySource::ProductFortuneWheel);
}

void acquire_habitat()
{
	HabitatManager::acquire_habitat(LineageManager::get_habitat_type_next(HabitatType::GrasslandMeadow));
}

void acquire_habitat_on_map()
{
	open<ScreenMap>();
	run_for(2);
	acquire_habitat();
	BoardManager::create_egg(EggType::Basic_01_03, EggSource::Debug);
}

void hatch_duplicate()
{
	egg_fixture::complete_meadow();
	BoardManager::create_egg(EggType::Basic_01_03, EggSource::Debug)->hatch();
}

// The heartbeat comes before the popup that would pay the points out.
void receive_points()
{
	give(CurrencyType::Premium, 300);
	reach_offerwall_level();
	run_for(35);
	CurrencyManager::remove_amount_currency_premium(300, CurrencySource::Debug);
	IncentivizeManager::add_points(IncentType::Tapjoy, 1);
	TutorialManager::on_tutorial_heartbeat_event();
}

void collect_lucky_event_and_get_box()
{
	const auto definition =
	    LuckyEventManager::get_definition(LuckyEventType::CurrencySoft, /*is_deluxe=*/false);
	LuckyEventManager::claim(LuckyEventManager::create_lucky_event(definition, LuckyEventSource::UnitTest));
	BoardManager::create_lucky_event_box(definition, LuckyEventSource::UnitTest);
}

} // namespace

TEST_CASE("tutorial triggers: an event in a state shows a step, skips it or leaves it waiting")
{
	struct Case {
		const char* step;
		int32_t player_level;
		void (*event)();
		Outcome outcome;
	};
	using enum Outcome;
	using enum CurrencyType;
	const Case cases[] = {
	    {"TutorialCurrencyTreats_00", 3, &hatch_duplicate, Waiting}, // The shop is locked.
	    {"TutorialShop_00", 3,
	     [] {
		     open<ScreenMap>();
		     habitat_test::visit();
	     },
	     Waiting},
	    {"TutorialShopLevelUp_01", 5, &open<ScreenShop>, Waiting},
	    {"TutorialHabitatAcquired_00", 3, &acquire_habitat, Shown},
	    {"TutorialHabitatAcquired_00", 3, &acquire_habitat_on_map, Waiting},
	    {"TutorialHabitatAcquired_02", 3, &acquire_habitat_on_map, Waiting},
	    {"TutorialFortuneWheel_00", 8, [] {}, Waiting},
	    {"TutorialFortuneWheel_00", 8, &spin_wheel_once, Skipped},
	    {"TutorialFortuneWheel_01", 8, &open<ScreenFortuneWheel>, Waiting},
	    {"TutorialFortuneWheel_01", 8,
	     [] {
		     give(TokenFortuneWheel, 1);
		     open<ScreenFortuneWheel>();
	     },
	     Shown},
	    {"TutorialFortuneWheel_01", 8,
	     [] {
		     spin_wheel_once();
		     open<ScreenFortuneWheel>();
	     },
	     Skipped},
	    {"TutorialAnimalGacha_00", 9, [] {}, Waiting},
	    {"TutorialAnimalGacha_01", 9, &open<ScreenAnimalGacha>, Shown},
	    {"TutorialLuckyEvent_00", 3, &collect_lucky_event_and_get_box, Skipped},
	    {"TutorialOfferwall_00", 10, &level_up, Waiting},
	    {"TutorialOfferwall_00", 10,
	     [] {
		     reach_offerwall_level();
		     run_for(30);
	     },
	     Shown},
	    {"TutorialOfferwall_00", 10,
	     [] {
		     give(Premium, 300);
		     reach_offerwall_level();
	     },
	     Waiting},
	    {"TutorialOfferwall_00", 10, &receive_points, Skipped},
	    {"TutorialOfferwall_00", 10,
	     [] {
		     IncentivizeManager::on_incent_displayed_event(IncentType::TapjoyShop);
		     reach_offerwall_level();
	     },
	     Waiting},
	};
	for (const Case& each : cases) {
		INFO(std::string(each.step) << ", case " << &each - cases);
		GameFolder().play([&] {
			start_with_only(TutorialManager::get_chain_name(each.step), each.player_level);
			start_ads();
			habitat_test::start_in_meadow(2);
			each.event();
			run_for(each.outcome == Shown ? 3 : 35); // longer than the cooldown between tutorials
			CHECK((UIBase::get_time_show(each.step) >= 0) == (each.outcome == Shown));
			CHECK(TutorialManager::is_complete(each.step) == (each.outcome == Skipped));
		});
	}
}
