#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/tutorials/chains/tutorial_habitat_complete.h"
#include "game/tutorials/tutorial_trigger.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/festival.h"

using namespace tutorial_test;

namespace {

enum class Outcome { Shown, Skipped, Waiting };

void give(CurrencyType type, double amount)
{
	CurrencyManager::add_amount(type, amount, CurrencySource::Debug);
}
template<class T> void show_screen() { ScreenManager::show<T>({UISource::DebugMenu}); }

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
	show_screen<ScreenMap>();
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

void collect_lucky_event()
{
	const auto definition =
	    LuckyEventManager::get_definition(LuckyEventType::CurrencySoft, /*is_deluxe=*/false);
	LuckyEventManager::claim(LuckyEventManager::create_lucky_event(definition, LuckyEventSource::UnitTest));
}

void get_lucky_box()
{
	BoardManager::create_lucky_event_box(
	    LuckyEventManager::get_definition(LuckyEventType::CurrencySoft, /*is_deluxe=*/false),
	    LuckyEventSource::UnitTest);
}

void nothing() {}
template<auto... Event> void all() { (Event(), ...); }
template<CurrencyType Type, int Amount> void earn() { give(Type, Amount); }
template<int End> void play_intro_to() { play_intro(0, End); }

void want_level_6()
{
	for (const Ptr<Animal>& animal : AnimalManager::get_animals()) animal->assign_feed_goal(6);
}

// Follows the hand of whichever step comes next.
void follow()
{
	run_until([] { return !current_step().empty(); }, 40);
	play_step(current_step());
}

void come_home()
{
	show_screen<ScreenMap>();
	run_for(2);
	habitat_test::visit();
}

// Adds candies of these levels to the board and waits for the end of the reminders' cooldown. The animals
// want level 2.
template<int32_t... Level> void idle_with()
{
	(BoardManager::create_candy(CandyManager::get_definition(Level), CandySource::Tutorial), ...);
	run_for(TutorialManager::CooldownRepeatableDuration());
}

void enter_new_habitat()
{
	TutorialManager::skip("TutorialHabitatAcquired_00");
	acquire_habitat();
	habitat_test::visit(HabitatManager::FurthestAcquired());
	habitat_test::remove_eggs();
}

void get_egg() { BoardManager::create_egg(EggType::Basic_01_03, EggSource::Debug); }
void fill_meadow() { habitat_test::stock(HabitatType::GrasslandMeadow, HabitatManager::NUM_SOCKETS_MAX); }
void close_celebration() { WidgetHabitatComplete::on_widget_habitat_complete_dismiss_event(); }
void skip_first_celebration_step() { TutorialTrigger<TutorialHabitatComplete_00>::stop_listening(); }
void welcome_back() { PopupManager::show<PopupWelcomeBack>({UISource::DebugMenu}); }
void display_offerwall() { IncentivizeManager::on_incent_displayed_event(IncentType::TapjoyShop); }
void force_no_video()
{
	hadrix::ABVariables::TUTORIAL_OFFERWALL_IS_FORCED_VIDEO->var_value_changed_listener(false);
}

void start_festival()
{
	level_up();
	run_for(3);
	PopupManager::dismiss_all();
}

void reach_festival_goal()
{
	give(CurrencyType::Festival, FestivalManager::get_meta_objectives().at(0)->Objectives().at(0)->Goal());
}

struct Case {
	std::string step;
	int32_t player_level;
	void (*event)();
	Outcome outcome;
	bool is_later_session = false;
};

using enum Outcome;
using enum CurrencyType;

const Case CASES[] = {
    {"TutorialIntro_00", 1, nothing, Shown},
    {"TutorialIntro_01", 1, nothing, Waiting},
    {"TutorialIntro_01", 1, play_intro_to<1>, Shown},
    {"TutorialIntro_02", 1, play_intro_to<1>, Waiting},
    {"TutorialIntro_02", 1, play_intro_to<2>, Shown},
    {"TutorialIntro_03", 1, play_intro_to<3>, Shown},
    {"TutorialIntro_04", 1, play_intro_to<4>, Shown},
    {"TutorialIntro_05", 1, play_intro_to<5>, Shown},
    {"TutorialIntro_06", 1, play_intro_to<6>, Shown},
    {"TutorialIntro_07", 1, play_intro_to<7>, Shown},
    {"TutorialIntro_08", 1, play_intro_to<8>, Shown},
    {"TutorialIntro_09", 1, play_intro_to<9>, Shown},
    {"TutorialIntro_09", 1, show_screen<ScreenMap>, Skipped, /*is_later_session=*/true},

    {"TutorialMerge_00", 1, idle_with<1, 3, 1>, Shown},
    {"TutorialMerge_00", 1, idle_with<1, 3>, Waiting},
    {"TutorialFeed_00", 1, idle_with<2>, Shown},
    {"TutorialFeed_00", 1, idle_with<1, 3>, Waiting}, // Only the exact candy counts.
    {"TutorialQuickBuy_00", 1, idle_with<>, Shown},
    {"TutorialQuickBuy_00", 1, idle_with<1, 1, 3, 3>, Waiting},
    {"TutorialCandySell_00", 3, all<want_level_6, idle_with<1, 3, 4, 5>>, Shown},
    {"TutorialCandySell_00", 3, all<want_level_6, idle_with<1, 1, 3, 4>>, Waiting},
    {"TutorialQuickBuyIncrement_00", 1, nothing, Waiting},
    {"TutorialQuickBuyIncrement_00", 2, nothing, Shown},
    {"TutorialEggObjective_00", 1, idle_with<2>, Shown},
    {"TutorialEggObjective_00", 1, idle_with<2, 1, 1, 1>, Waiting},
    {"TutorialEggObjective_01", 1, idle_with<2>, Waiting},
    {"TutorialEggObjective_01", 1, all<idle_with<2>, follow>, Shown},

    {"TutorialCurrencyTreats_00", 3, hatch_duplicate, Waiting}, // The shop is locked.
    {"TutorialCurrencyTreats_00", 3, all<level_up, hatch_duplicate>, Shown},
    {"TutorialCurrencyTreats_01", 3, level_up, Waiting},
    {"TutorialCurrencyTreats_01", 3, all<earn<Treat, 1>, come_home>, Waiting},
    {"TutorialCurrencyTreats_01", 3, all<earn<Treat, 1>, level_up>, Shown},
    {"TutorialCurrencyTreats_01", 3, all<egg_fixture::complete_meadow, earn<Treat, 1>, level_up>, Waiting},
    {"TutorialCurrencyTreats_02", 3, all<level_up, show_screen<ScreenShop>>, Waiting},
    {"TutorialCurrencyTreats_02", 3, all<earn<Treat, 1>, level_up, follow>, Shown},
    {"TutorialWelcomeBack_00", 3, welcome_back, Waiting},
    {"TutorialWelcomeBack_00", 3, welcome_back, Shown, /*is_later_session=*/true},
    {"TutorialWelcomeBack_01", 3, all<welcome_back, follow>, Shown, /*is_later_session=*/true},

    {"TutorialHabitatAcquired_00", 3, acquire_habitat, Shown},
    {"TutorialHabitatAcquired_00", 3, acquire_habitat_on_map, Waiting},
    {"TutorialHabitatAcquired_01", 3, show_screen<ScreenMap>, Waiting},
    {"TutorialHabitatAcquired_01", 3, all<acquire_habitat, follow>, Shown},
    {"TutorialHabitatAcquired_02", 3, acquire_habitat_on_map, Waiting},
    {"TutorialHabitatAcquired_02", 3, all<enter_new_habitat, get_egg>, Shown},
    {"TutorialHabitatComplete_00", 3, close_celebration, Waiting},
    {"TutorialHabitatComplete_00", 3, all<fill_meadow, close_celebration>, Shown},
    {"TutorialHabitatComplete_01", 3, all<fill_meadow, close_celebration, follow>, Waiting},
    {"TutorialHabitatComplete_01", 3, all<skip_first_celebration_step, fill_meadow, close_celebration>,
     Shown},

    {"TutorialShop_00", 3, come_home, Waiting},
    {"TutorialShop_00", 3, level_up, Shown},
    {"TutorialShopLevelUp_00", 4, level_up, Waiting},
    {"TutorialShopLevelUp_00", 5, level_up, Shown},
    {"TutorialShopLevelUp_01", 5, show_screen<ScreenShop>, Waiting},
    {"TutorialShopLevelUp_01", 5, all<level_up, follow>, Shown},
    {"TutorialFortuneWheel_00", 8, nothing, Waiting},
    {"TutorialFortuneWheel_00", 8, earn<TokenFortuneWheel, 1>, Shown},
    {"TutorialFortuneWheel_00", 8, spin_wheel_once, Skipped},
    {"TutorialFortuneWheel_01", 8, show_screen<ScreenFortuneWheel>, Waiting},
    {"TutorialFortuneWheel_01", 8, all<earn<TokenFortuneWheel, 1>, show_screen<ScreenFortuneWheel>>, Shown},
    {"TutorialFortuneWheel_01", 8, all<spin_wheel_once, show_screen<ScreenFortuneWheel>>, Skipped},
    {"TutorialFortuneWheel_02", 7, all<level_up, follow>, Waiting},
    {"TutorialFortuneWheel_02", 7, all<level_up, follow, follow>, Shown},

    {"TutorialAnimalGacha_00", 8, nothing, Waiting},
    {"TutorialAnimalGacha_00", 8, level_up, Shown},
    {"TutorialAnimalGacha_01", 8, level_up, Waiting},
    {"TutorialAnimalGacha_01", 9, show_screen<ScreenAnimalGacha>, Shown},
    {"TutorialAnimalGacha_01", 9, all<fill_meadow, show_screen<ScreenAnimalGacha>>, Waiting},
    {"TutorialFestival_00", 10, nothing, Waiting},
    {"TutorialFestival_00", 10, level_up, Shown},
    {"TutorialFestivalReward_00", 10, start_festival, Waiting},
    {"TutorialFestivalReward_00", 10, all<start_festival, reach_festival_goal>, Shown},
    {"TutorialFestivalReward_01", 10, all<start_festival, show_screen<ScreenFestivalObjectives>>, Waiting},
    {"TutorialFestivalReward_01", 10,
     all<start_festival, reach_festival_goal, show_screen<ScreenFestivalObjectives>>, Shown},
    {"TutorialLuckyEvent_00", 2, get_lucky_box, Waiting},
    {"TutorialLuckyEvent_00", 3, get_lucky_box, Shown},
    {"TutorialLuckyEvent_00", 3, all<collect_lucky_event, get_lucky_box>, Skipped},

    {"TutorialOfferwall_00", 10, level_up, Waiting},
    {"TutorialOfferwall_00", 10, reach_offerwall_level, Shown},
    {"TutorialOfferwall_00", 10, all<earn<Premium, 300>, reach_offerwall_level>, Waiting},
    {"TutorialOfferwall_00", 10, receive_points, Skipped},
    {"TutorialOfferwall_00", 10, all<display_offerwall, reach_offerwall_level>, Waiting},
    {"TutorialOfferwall_01", 10, receive_points, Waiting},
    {"TutorialOfferwall_01", 10, all<reach_offerwall_level, follow>, Shown},
    {"TutorialOfferwall_02", 10, all<reach_offerwall_level, follow, follow>, Shown},
    {"TutorialOfferwall_02", 10, all<force_no_video, reach_offerwall_level, follow, follow>, Skipped},
};

// Leaves a save with animals, in which no step is complete.
void play_first_session()
{
	habitat_test::start_in_meadow(2);
	TutorialManager::toggle_all_tutorials(/*is_complete=*/false, /*prefix=*/{}, /*exclusion=*/{});
}

void arrange(const Case& each)
{
	const std::string chain_name = TutorialManager::get_chain_name(each.step);
	if (chain_name == "TutorialIntro") {
		start_with_tutorials();
		return run_until([] { return Main::IsGamePlayable(); });
	}
	if (chain_name.starts_with("TutorialFestival")) start_with_festivals();
	start_with_only(chain_name, each.player_level);
	start_ads();
	habitat_test::start_in_meadow(2);
}

void check_cases(Outcome outcome)
{
	for (const Case& each : CASES) {
		if (each.outcome != outcome) continue;
		INFO(each.step << ", case " << &each - CASES);
		GameFolder folder;
		if (each.is_later_session) folder.play(&play_first_session);
		folder.play([&] {
			arrange(each);
			each.event();
			// This is longer than the cooldown between tutorials.
			for (int second = 0; second < 35 && current_step() != each.step; ++second) run_for(1);
			if (each.outcome == Shown) {
				run_for(1.5); // A step without a usable target has ended by now.
				CHECK(current_step() == each.step);
			} else {
				CHECK(UIBase::get_time_show(each.step) < 0);
			}
			CHECK(TutorialManager::is_complete(each.step) == (each.outcome == Skipped));
		});
	}
}

} // namespace

// The table is split so that its parts run in parallel.
TEST_CASE("tutorial triggers: an event shows the step whose conditions are met") { check_cases(Shown); }
TEST_CASE("tutorial triggers: an event completes a step that the player no longer needs")
{
	check_cases(Skipped);
}
TEST_CASE("tutorial triggers: an event leaves a step waiting whose conditions are not met")
{
	check_cases(Waiting);
}

TEST_CASE("tutorial triggers: the table of cases shows every step of the game")
{
	for (const std::string_view step : QuibHelper::get_types<TutorialBase>()) {
		if (step.find('_') == step.npos || step.starts_with("TutorialTest"))
			continue; // not steps of the game
		const auto shows_it = [&](const Case& each) { return each.step == step && each.outcome == Shown; };
		CHECK_MESSAGE(std::ranges::any_of(CASES, shows_it), step);
	}
}
