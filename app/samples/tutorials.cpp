// Screenshot samples of the tutorial steps: each arranges the situation in which its step comes.
#include "app/program.h"
#include "app/samples.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/popup_festival_state.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/toast_festival_reward.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/gacha/ui/toast_animal_gacha.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_complete.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/toasts/toaster.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/rewards/wheel/toast_fortune_wheel.h"
#include "game/save/save_system.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/tutorials/chains/tutorial_animal_gacha.h"
#include "game/tutorials/chains/tutorial_candy_sell.h"
#include "game/tutorials/chains/tutorial_currency_treats.h"
#include "game/tutorials/chains/tutorial_egg_objective.h"
#include "game/tutorials/chains/tutorial_feed.h"
#include "game/tutorials/chains/tutorial_festival.h"
#include "game/tutorials/chains/tutorial_fortune_wheel.h"
#include "game/tutorials/chains/tutorial_habitat_acquired.h"
#include "game/tutorials/chains/tutorial_habitat_complete.h"
#include "game/tutorials/chains/tutorial_intro.h"
#include "game/tutorials/chains/tutorial_lucky_event.h"
#include "game/tutorials/chains/tutorial_merge.h"
#include "game/tutorials/chains/tutorial_offerwall.h"
#include "game/tutorials/chains/tutorial_quick_buy.h"
#include "game/tutorials/chains/tutorial_quick_buy_increment.h"
#include "game/tutorials/chains/tutorial_shop.h"
#include "game/tutorials/chains/tutorial_welcome_back.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static constexpr UISource SOURCE = UISource::DebugMenu;

// ---- Situations

static void reach_level(int32_t level)
{
	PlayerManager::set_Level(level);
	CandyManager::refresh();
	ProductManager::set_IsShopUnlocked(level >= 4);
	ProductManager::set_shop_level();
	HUD::refresh();
}

static void put_candies(std::initializer_list<int32_t> levels)
{
	for (const int32_t level : levels)
		BoardManager::create_candy(CandyManager::get_definition(level), CandySource::Tutorial);
	Sample::run_for(0.5);
}

// An empty board, and one animal that wants a candy of level 2.
static Arguments meadow()
{
	CandyManager::stop_all_coroutines();
	CandyManager::set_IsSpawnReady(false);
	while (const Ptr<Egg> egg = BoardManager::get_egg()) BoardManager::remove(egg, HabitatType::Invalid);
	AnimalManager::create_animal(AnimalType::Tiger, AnimalSource::Debug)->assign_feed_goal(2);
	ScreenManager::show<ScreenMap>({SOURCE}); // The habitat places its animals when it is entered.
	Sample::run_for(1);
	Sample::run_until(&Program::advance_to_habitat);
	Sample::run_for(2.5);
	PopupManager::dismiss_all();
	return {};
}

template<int32_t Level> static Arguments meadow_at()
{
	reach_level(Level);
	return meadow();
}

template<int32_t... Levels> static Arguments meadow_with()
{
	meadow();
	put_candies({Levels...});
	return {};
}

template<class Screen> static void open(Arguments arguments = {})
{
	arguments.emplace_back(SOURCE);
	ScreenManager::instantiate<Screen>(); // or it would load in the background, in real time
	ScreenManager::show<Screen>(arguments);
	Sample::run_for(1.5);
}

template<class Toast> static void show_toast()
{
	HUD::Toaster()->dismiss_all(SOURCE);
	Sample::run_for(0.5);
	HUD::Toaster()->get<Toast>()->show();
	Sample::run_for(0.4);
}

// ---- The intro. Its second step needs nothing but the first egg of the sample game.

static Arguments map()
{
	open<ScreenMap>();
	return {};
}
static const Sample s_intro[] = {
    {TutorialIntro_00::CLASS_NAME, &map},
    {TutorialIntro_02::CLASS_NAME, &meadow},
    {TutorialIntro_03::CLASS_NAME, &meadow},
    {TutorialIntro_04::CLASS_NAME, &meadow_with<2>},
    {TutorialIntro_05::CLASS_NAME, &meadow},
    {TutorialIntro_06::CLASS_NAME, &meadow},
    {TutorialIntro_07::CLASS_NAME, &meadow_with<1, 1>},
    {TutorialIntro_08::CLASS_NAME, &meadow_with<2>},
    {TutorialIntro_09::CLASS_NAME, &meadow},
};

// ---- The board

static Arguments hungry_animal()
{
	meadow_with<2>();
	TutorialFeed_00::show_tutorial(); // It picks its animal there.
	return {};
}

static Arguments stuck_board()
{
	meadow_with<1, 3, 4, 5>();
	AnimalManager::get_animal(AnimalType::Tiger)->assign_feed_goal(6);
	return {};
}

static Arguments first_egg_objective()
{
	meadow_at<2>();
	put_candies({2});
	// It picks its animal when its trigger fires, which needs the whole chain to be open.
	SaveSystem::set_bool(TutorialManager::get_save_key<TutorialEggObjective_01>(), false);
	TutorialEggObjective_00::register_step();
	Sample::run_until([] { return TutorialManager::is_any_active(); });
	return {};
}

static Arguments lucky_box()
{
	meadow_at<3>();
	BoardManager::create_lucky_event_box(
	    LuckyEventManager::get_definition(LuckyEventType::CurrencySoft, /*is_deluxe=*/false),
	    LuckyEventSource::Debug);
	Sample::run_for(3);
	return {};
}

static const Sample s_board[] = {
    {TutorialFeed_00::CLASS_NAME, &hungry_animal},
    {TutorialMerge_00::CLASS_NAME, &meadow_with<1, 1>},
    {TutorialCandySell_00::CLASS_NAME, &stuck_board},
    {TutorialQuickBuy_00::CLASS_NAME, &meadow},
    {TutorialQuickBuyIncrement_00::CLASS_NAME, &meadow_at<5>},
    {TutorialEggObjective_00::CLASS_NAME, &first_egg_objective},
    {TutorialEggObjective_01::CLASS_NAME, &meadow_at<2>},
    {TutorialLuckyEvent_00::CLASS_NAME, &lucky_box},
};

// ---- Habitats

static void acquire_second_habitat()
{
	meadow_at<3>();
	HabitatManager::acquire_habitat(HabitatType::DesertCactus);
}

static Arguments new_habitat()
{
	acquire_second_habitat();
	return {};
}

static Arguments new_island()
{
	acquire_second_habitat();
	return map();
}

static Arguments egg_in_new_habitat()
{
	new_island();
	open<ScreenHabitat>({HabitatType::DesertCactus});
	BoardManager::create_egg(EggType::Basic_01_03, EggSource::Debug);
	Sample::run_for(1);
	return {};
}

static Arguments full_meadow()
{
	for (const AnimalType type : HabitatManager::get_animal_types(HabitatType::GrasslandMeadow))
		if (type != AnimalType::Tiger) AnimalManager::create_animal(type, AnimalSource::Debug);
	meadow_at<3>();
	ScreenManager::get<ScreenHabitat>()->object().in_children<WidgetHabitatComplete>(true)->dismiss();
	Sample::run_for(0.5);
	return {};
}

static Arguments welcome_back()
{
	meadow();
	PopupManager::show<PopupWelcomeBack>(Sample::arguments_of(std::string(PopupWelcomeBack::CLASS_NAME)));
	Sample::run_for(1);
	return {};
}

static const Sample s_habitats[] = {
    {TutorialHabitatAcquired_00::CLASS_NAME, &new_habitat},
    {TutorialHabitatAcquired_01::CLASS_NAME, &new_island},
    {TutorialHabitatAcquired_02::CLASS_NAME, &egg_in_new_habitat},
    {TutorialHabitatComplete_00::CLASS_NAME, &full_meadow},
    {TutorialHabitatComplete_01::CLASS_NAME, &full_meadow},
    {TutorialWelcomeBack_00::CLASS_NAME, &welcome_back},
    {TutorialWelcomeBack_01::CLASS_NAME, &welcome_back},
};

// ---- The shop

template<int32_t Level> static Arguments shop_at()
{
	meadow_at<Level>();
	Sample::start_ads();
	open<ScreenShop>();
	return {};
}

static Arguments duplicate_hatch()
{
	full_meadow();
	reach_level(7);
	open<ScreenEggHatch>({BoardManager::create_egg(EggType::Basic_01_03, EggSource::Debug)});
	return {};
}

static const Sample s_shop[] = {
    {TutorialShop_00::CLASS_NAME, &meadow_at<4>},
    {TutorialShopLevelUp_00::CLASS_NAME, &meadow_at<6>},
    {TutorialShopLevelUp_01::CLASS_NAME, &shop_at<6>},
    {TutorialCurrencyTreats_00::CLASS_NAME, &duplicate_hatch,
     [](engine::SceneObject&) { Sample::run_for(2.5); }}, // The owl comes late.
    {TutorialCurrencyTreats_01::CLASS_NAME, &meadow_at<7>},
    {TutorialCurrencyTreats_02::CLASS_NAME, &shop_at<7>},
    {TutorialOfferwall_00::CLASS_NAME, &meadow_at<15>},
    {TutorialOfferwall_01::CLASS_NAME, &shop_at<15>},
    {TutorialOfferwall_02::CLASS_NAME, &shop_at<15>},
};

// ---- The wheel, the animal draw and festivals

static void earn_spin()
{
	meadow_at<8>();
	CurrencyManager::set_amount(CurrencyType::TokenFortuneWheel, 1, CurrencySource::Debug);
}

static Arguments wheel_toast()
{
	earn_spin();
	show_toast<ToastFortuneWheel>();
	return {};
}

static Arguments wheel()
{
	earn_spin();
	open<ScreenFortuneWheel>();
	return {};
}

static Arguments wheel_without_spins()
{
	meadow_at<8>();
	Sample::start_ads();
	open<ScreenFortuneWheel>();
	return {};
}

static Arguments gacha_toast()
{
	meadow_at<10>();
	show_toast<ToastAnimalGacha>();
	return {};
}

static Arguments gacha()
{
	meadow_at<10>();
	open<ScreenAnimalGacha>();
	return {};
}

static Arguments festival()
{
	meadow();
	reach_level(FestivalManager::PlayerLevelRequirement());
	FestivalManager::refresh();
	PopupFestivalState::set_IsPending(false);
	HUD::refresh();
	return {};
}

static void earn_festival_reward()
{
	festival();
	CurrencyManager::set_amount(CurrencyType::Festival, 120, CurrencySource::Debug);
	HUD::Bottom()->toggle_currency_festival(false);
}

static Arguments festival_toast()
{
	earn_festival_reward();
	show_toast<ToastFestivalReward>();
	return {};
}

static Arguments festival_objectives()
{
	earn_festival_reward();
	open<ScreenFestivalObjectives>();
	return {};
}

static const Sample s_features[] = {
    {TutorialFortuneWheel_00::CLASS_NAME, &wheel_toast},
    {TutorialFortuneWheel_01::CLASS_NAME, &wheel},
    {TutorialFortuneWheel_02::CLASS_NAME, &wheel_without_spins},
    {TutorialAnimalGacha_00::CLASS_NAME, &gacha_toast},
    {TutorialAnimalGacha_01::CLASS_NAME, &gacha},
    {TutorialFestival_00::CLASS_NAME, &festival},
    {TutorialFestivalReward_00::CLASS_NAME, &festival_toast},
    {TutorialFestivalReward_01::CLASS_NAME, &festival_objectives},
};

} // namespace game
