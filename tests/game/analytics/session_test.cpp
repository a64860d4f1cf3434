// One player goes through the shipped game by touch, and each step sends its analytics events.
#include "engine/values/format.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/animals/eggs/egg_box.h"
#include "game/board/ui/widget_egg_box.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/toast_festival_reward.h"
#include "game/events/festival/ui/toast_festival_timer.h"
#include "game/events/festival/ui/widget_product_festival_reward_bundle.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/gacha/ui/widget_product_animal_gacha.h"
#include "game/habitat_ui/collection/screen_animal_info.h"
#include "game/habitat_ui/habitat/widget_animal_radial.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/screens/screen_settings.h"
#include "game/quests/objectives/widget_objective.h"
#include "game/rewards/daily/popup_daily_reward.h"
#include "game/rewards/daily/toast_daily_reward.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"
#include "game/shop/ui/popups/popup_product_animal_evolve.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/popups/popup_purchase_successful.h"
#include "game/shop/ui/products/widget_product_animal_evolve.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/shop/ui/products/widget_product_pack.h"
#include "game/shop/ui/toasts/toast_product_pack.h"
#include "game/social/ui/popup_game_social.h"
#include "game/tutorials/chains/tutorial_merge.h"
#include "platform/local_notifications/desktop_local_notifications.h"
#include "platform/recorder.h"
#include "tests/game/analytics/analytics_fixture.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/game/events/festival_fixture.h"
#include "tests/game/events/lucky_fixture.h"
#include "tests/game/shop/offers_fixture.h"
#include "tests/game/tutorials/tutorial_fixture.h"
#include "tests/support/touch.h"

using namespace analytics_test;

namespace {

const std::string HABITAT = "ScreenName=ScreenHabitat ShowSource=*";
const std::string SHOP = "ScreenName=ScreenShop ShowSource=*";
const std::string TIGER = "AnimalCategory=* AnimalType=Tiger HabitatType=GrasslandMeadow Source=*";
const std::string FESTIVAL = "FestivalType=* FeatureState=Active";

// Returns to the habitat without open popups, and clears the recorded events.
void go_home()
{
	for (int idle_seconds = 0, second = 0; idle_seconds < 2; ++second) {
		REQUIRE(second < 90);
		const bool is_home = ScreenHabitat::IsScreenIdle() && !PopupManager::is_any_active();
		idle_seconds = is_home && !UIManager::IsInputLocked() ? idle_seconds + 1 : 0;
		if (PopupManager::is_any_active())
			PopupManager::dismiss_all();
		else if (ScreenManager::is_active<ScreenMap>())
			ScreenManager::show<ScreenHabitat>({UISource::DebugMenu});
		else if (!is_home)
			second % 2 ? Player::tap(engine::Key::Escape) : Player::click({0, -535});
		run_for(1);
	}
	s_sent.clear();
}

ScreenMenu* open_menu()
{
	tap(HUD::Bottom(), "on_menu_click");
	return wait_for<ScreenMenu>();
}

template<class Widget> void buy_in(engine::Component* piece)
{
	const auto widget = piece->object().in_children<Widget>(/*with_inactive=*/false);
	REQUIRE(widget);
	tap(widget.get(), "on_purchase_click", 1);
	if (const auto question = PopupManager::get<PopupConfirmationProduct>())
		tap(question, "on_confirm_click");
	run_for(1);
}

void buy_in_shop(const ProductBase* product)
{
	ScreenShop& screen = open_shop();
	screen.snap_to_data(product);
	run_for(0.2);
	buy_in<WidgetProductBase>(screen.get_widget(product));
}

void play_the_intro()
{
	tutorial_test::play_intro(0, 10);
	const std::string step = "TutorialChain=TutorialIntro TutorialName=TutorialIntro_02";
	expect("UI:Tutorial:Displayed", "ShowSource=* SecondsChain=* Time=* " + step);
	expect("UI:Tutorial:Clicked", "SecondsChain=* SecondsShown=* " + step);
	expect("UI:Tutorial:Dismissed", "DismissSource=* SecondsChain=* SecondsShown=* ShowSource=* " + step);
	expect(
	    "Gameplay:Egg:Hatched",
	    "AccelerationType=* Animal={AnimalCategory:*,AnimalType:Tiger,HabitatType:GrasslandMeadow,Source:*} "
	    "AnimalCategory=* EggType=*");
	expect("Gameplay:Animal:Acquired", TIGER + " Value=0"); // The new animal is not counted yet.
	expect("Gameplay:Animal:Fed", "CandyLevel=#* Currency_Current_EggPoint=* Currency_Current_HabitatPoint=0 "
	                              "FeedGoal=#* NumFeedBoosts=001 ProfitBonus=* " +
	                                  TIGER);
	expect("UI:Screen:Displayed", HABITAT);
	for (const Sent& sent : s_sent)
		CHECK(describe(sent.event.AdditionalData).find("ScreenMap") == std::string::npos);
}

void wait_for_merge_hint()
{
	reach_level(TutorialManager::PlayerLevelRequirementHints());
	SaveSystem::set_bool(TutorialManager::get_save_key(TutorialMerge_00::CLASS_NAME), false);
	TutorialMerge_00::register_step();
	TutorialManager::unlock_hint(TutorialMerge_00::CLASS_NAME);
	habitat_test::put_candy(1);
	habitat_test::put_candy(1);
	run_for(100);
	expect("Gameplay:Idle");
	expect("UI:Widget:Displayed", "WidgetName=WidgetHintMerge");
	Player::click(habitat_test::model(0).object());
	run_for(0.5);
	expect("UI:Widget:Displayed", "WidgetName=WidgetAnimalRadial " + TIGER);
	Player::click({-200, 380});
}

void level_up()
{
	tutorial_test::level_up();
	expect("UI:Screen:Displayed", "ScreenName=ScreenPlayerLevelUp ShowSource=* PlayerLevel=#*");
	expect("Gameplay:Progression:LevelUp", "MaxProfitSoft=* NumCandyPurchase=00?");
}

void open_an_egg_box()
{
	BoardManager::add_sockets(10);
	const Ptr<EggBox> box = BoardManager::create_egg_box(EggType::Basic_01_02, EggSource::Reward);
	run_for(2);
	Player::click(HUD::Bottom()->get_widget_egg_box(box)->object());
	run_for(1);
	expect("Gameplay:Egg:Opened", "OpenType=* AnimalCategory=* EggType=Basic_01_02");
}

void collect_the_daily_reward()
{
	Main::increment_session(2);
	tap_toast<ToastDailyReward>();
	tap(wait_for<PopupDailyReward>(), "on_claim_click", 10);
	expect("UI:Toast:Gameplay:Displayed", "Priority=#* WidgetName=ToastDailyReward");
	expect("UI:Popup:Displayed", "PopupName=PopupDailyReward ShowSource=*");
	expect("Gameplay:RewardsClaimed",
	       "RewardsClaimed=({RewardTierType:*,RewardID:*}) XP={XPCurrent:*,XPNeeded:*} DayNumber=#0");
	// Keeps the popup for the daily reward away from later steps.
	set_remote(ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT, 999);
}

void exchange_gems_for_cash()
{
	reach_level(5);
	set_best_profit(4);
	set_gems(50);
	set_coins(0);
	Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
	const auto popup = wait_for<PopupNotEnoughCurrencySoft>();
	buy_in<WidgetProductBase>(popup->get_widget(ProductManager::get_first<ProductCurrencySoftExchange>()));
	expect("Currency:Premium:Spent",
	       "Price=1 ProductType=CurrencySoftExchange PurchaseType=Default Source=ProductCurrencySoftExchange "
	       "UniqueID=ProductCurrencySoftExchange Currency_Current_Premium=49 "
	       "PopupName=PopupNotEnoughCurrencySoft ShowSource=* Value=1");
	CHECK(count_sent("Currency:Soft:Spent") == 0); // buying a candy sends no event
}

void shop_with_game_currency()
{
	reach_level(10);
	const int32_t level = CandyManager::QuickBuy();
	run_for(1);
	tap(HUD::Bottom()->object().in_children<WidgetProductCandyQuickBuy>().get(), "on_increment_click");
	expect("Gameplay:Candy:LevelChanged",
	       engine::format("LevelNew=#{0} LevelPrevious=#{1} NumCandyPurchase=00? CandyLevel=#{0}", level + 1,
	                      level));
	ProductManager::set_shop_level();
	ProductManager::set_IsShopUnlocked(true);
	HUD::refresh();
	go_home();
	set_gems(700);
	buy_in_shop(ProductManager::get<ProductCurrencySoft>().at(1));
	expect("Currency:Premium:Spent",
	       "Price=630 ProductType=CurrencySoft PurchaseType=Default Source=ProductCurrencySoft "
	       "UniqueID=ProductCurrencySoft_01 Currency_Current_Premium=70 " +
	           SHOP + " Value=630");
	go_home();
	economy_test::give(CurrencyType::Treat, 30);
	expect("Currency:Treat:Earned", "Source=DailyReward Currency_Current_Treat=* " + HABITAT + " Value=30");
	buy_in_shop(ProductManager::get_product(AnimalType::Peacock));
	expect("Currency:Treat:Spent",
	       "AnimalCategory=* AnimalType=Peacock HabitatType=GrasslandMeadow Source=ProductAnimal Price=30 "
	       "ProductType=Animal PurchaseType=Default UniqueID=ProductAnimalPeacock Currency_Current_Treat=* " +
	           SHOP + " Value=30");
}

void shop_with_money()
{
	const ProductTypeIAP type = ProductTypeIAP::CurrencyPremium_00630_USD005;
	ProductCoupon::start(type, CouponType::BOGO, CouponSource::Reward);
	buy_in_shop(ProductManager::get_product(type));
	wait_for<PopupPurchaseSuccessful>();
	const std::string product = "ProductType=CurrencyPremium_00630_USD005";
	expect("UI:Shop:Clicked", "ShowSource=* " + product + " Value=630");
	expect("Gameplay:Coupon:Claimed", "CouponType=BOGO " + product + " Source=Reward " + SHOP);
	expect("Currency:PremiumIAP:Earned", "PriceTierTarget=* " + product + " " + SHOP + " Value=630");
}

void earn_from_adverts()
{
	tap(open_menu(), "on_offerwall_click");
	const std::string points = std::to_string(complete_offers());
	wait_for<PopupOfferwall>();
	const std::string menu = "ScreenName=ScreenMenu ShowSource=*";
	expect("Offerwall:Displayed", "IncentType=TapjoyMenu " + menu);
	expect("Offerwall:Completed", "Amount=#" + points + " IncentType=TapjoyMenu ScreenName=* ShowSource=*");
	expect("UI:Popup:Displayed", "PopupName=PopupOfferwall ShowSource=* Placement=* ViewCount=#0");
}

void spin_the_wheel()
{
	CurrencyManager::set_amount(CurrencyType::TokenFortuneWheel, 0, CurrencySource::Debug);
	tap(open_menu(), "on_fortune_wheel_click");
	ScreenFortuneWheel* const screen = wait_for<ScreenFortuneWheel>();
	const std::string wheel = "ScreenName=ScreenFortuneWheel ShowSource=*";
	tap(screen, "on_watch_video_click");
	watch_video();
	run_for(4);
	expect("IncentVideo:Displayed", "IncentType=VideoFortuneWheel " + wheel);
	expect("IncentVideo:Completed", "Amount=#1 IncentType=VideoFortuneWheel " + wheel);
	Player::click(*screen->TransformButtonSpin());
	run_for(1);
	expect("Currency:TokenFortuneWheel:Spent",
	       "RewardTierType=* RewardID=* Section=#" + std::to_string(FortuneWheelManager::IndexOfReward()) +
	           " Price=1 ProductType=FortuneWheel PurchaseType=* Source=ProductFortuneWheel "
	           "UniqueID=ProductFortuneWheel Currency_Current_TokenFortuneWheel=0 " +
	           wheel + " Value=1");
	go_home();
	tap(open_menu(), "on_fortune_wheel_click");
	buy_in<WidgetProductIAP>(wait_for<ScreenFortuneWheel>());
	run_for(3);
	expect("UI:Shop:Clicked", "ShowSource=* Value=15");
	expect("Currency:PremiumIAP:Earned",
	       "PriceTierTarget=* ProductType=TokenFortuneWheel15_USD05 " + wheel + " Value=15");
}

void spin_the_gacha()
{
	CurrencyManager::set_amount(CurrencyType::TokenGachaBronze, 1, CurrencySource::Debug);
	tap(open_menu(), "on_animal_gacha_click");
	ScreenAnimalGacha* const screen = wait_for<ScreenAnimalGacha>();
	run_for(1);
	Player::click(*field<engine::Ref<WidgetProductAnimalGacha>>(*screen, "widget_product_gacha_bronze")
	                   ->TransformButtonPurchase());
	run_for(1);
	const auto purchase = [](const std::string& source) {
		return "PurchaseType=* ProductType=AnimalGacha Price=1 Source=" + source +
		       " UniqueID=ProductAnimalGachaBronzeToken Currency_Current_TokenGachaBronze=0 "
		       "ScreenName=ScreenAnimalGacha ShowSource=* Value=1";
	};
	expect("Currency:TokenGachaBronze:Spent", purchase("ProductAnimalGacha"));
	expect("Gameplay:Gacha:Spin",
	       purchase("Gacha*") + " AnimalCategory=* AnimalType=WolfGrey HabitatType=GrasslandMeadow");
}

void unlock_a_lucky_event()
{
	lucky_test::allow_boosts();
	lucky_test::open_event(LuckyEventType::CandyRush, /*is_deluxe=*/true);
	tap(lucky_test::popup(), "on_purchase_click", 0.2);
	lucky_test::collect();
	const std::string event = "BoostSource=* IsDeluxe=Gold LuckyEventType=CandyRush Price=9";
	expect("UI:Popup:Displayed", "PopupName=PopupLuckyEvent ShowSource=* " + event);
	expect("Currency:Premium*:Spent",
	       "Price=9 ProductType=LuckyEvent PurchaseType=Default Source=ProductLuckyEvent "
	       "UniqueID=ProductLuckyEventCandyRushDeluxe Currency_Current_Premium=* PopupName=PopupLuckyEvent "
	       "ShowSource=* BoostSource=* IsDeluxe=Gold LuckyEventType=CandyRush Value=9");
	expect("UI:LuckyEvent:Claimed", event);
}

void move_to_the_desert()
{
	egg_fixture::complete_meadow();
	run_for(1);
	expect("Gameplay:Habitat:Completed",
	       "CurrentHabitatType=GrasslandMeadow FurthestHabitatType=GrasslandMeadow");
	HabitatManager::add_habitat_points(HabitatManager::ActiveObjectiveGoal(), CurrencySource::AnimalFeed);
	REQUIRE(HabitatManager::acquire_next_habitat());
	run_for(1);
	expect("Gameplay:Habitat:Acquired", "CurrentHabitatType=* FurthestHabitatType=DesertCactus");
	PopupManager::dismiss_all();
	habitat_test::visit(HabitatType::DesertCactus);
	expect("Gameplay:Habitat:Changed", "CurrentHabitatType=DesertCactus FurthestHabitatType=DesertCactus");
}

void evolve_the_wolf()
{
	HabitatManager::acquire_habitat(HabitatType::TundraDusk);
	run_until([] { return AnimalManager::is_available_on_disk(AnimalType::WolfArctic); });
	go_home();
	economy_test::give(CurrencyType::Treat, 10);
	ScreenManager::show<ScreenAnimalInfo>(
	    {AnimalManager::get_animal(AnimalType::WolfGrey), UISource::DebugMenu});
	tap(wait_for<ScreenAnimalInfo>()->WidgetProductEvolve(), "on_preview_click");
	buy_in<WidgetProductAnimalEvolve>(wait_for<PopupProductAnimalEvolve>());
	expect("UI:Screen:Displayed", "ScreenName=ScreenAnimalInfo ShowSource=DebugMenu AnimalCategory=* "
	                              "AnimalType=WolfGrey HabitatType=GrasslandMeadow Source=*");
	expect("Currency:Treat:Spent",
	       "AnimalCategory=* AnimalType=WolfArctic HabitatType=TundraDusk Source=* Price=10 "
	       "ProductType=AnimalEvolve PurchaseType=Default UniqueID=ProductAnimalEvolve "
	       "Currency_Current_Treat=* PopupName=PopupProductAnimalEvolve ShowSource=* Value=10");
}

void buy_a_pack()
{
	reach_level(15);
	for (int day = 0; day < 30 && !count_sent("Monetization:SpecialPack:Changed"); ++day) {
		pass(DAY); // until the next pack's turn
		run_for(40);
	}
	tap_toast<ToastProductPack>();
	buy_in<WidgetProductPack>(wait_for<PopupProductPack>());
	run_for(3);
	const std::string pack = "PriceTier=* RelativeValue=2.5 ProductType=PackDesertCactus ABData=1|2.5|*";
	const std::string popup = "PopupName=PopupProductPack ShowSource=* OfferDisplayed=Pack*";
	expect("Monetization:SpecialPack:Changed", pack);
	expect("UI:Popup:Displayed", popup);
	expect("Currency:PremiumIAP:Earned", pack + " PriceTierTarget=* " + popup + " Value=*");
}

void join_the_festival()
{
	unlock_festivals();
	run_for(1);
	REQUIRE(FestivalManager::IsActive());
	festival::earn(5000);
	tap_toast<ToastFestivalReward>();
	expect("UI:Toast:Gameplay:Displayed", "Priority=#* WidgetName=ToastFestivalReward " + FESTIVAL);
	const auto tracks = wait_for<ScreenFestivalObjectives>();
	run_for(1);
	tap(tracks->object().in_children<WidgetObjective>(/*with_inactive=*/false).get(), "on_claim_click", 10);
	expect("Gameplay:RewardsClaimed", "RewardsClaimed=(*) XP={*} Requirement=" +
	                                      engine::format("{0}", festival::track(0).Objectives()[0]->Goal()) +
	                                      " Objective=.0");
	go_home();
	tap(HUD::Bottom(), "on_festival_click", 2);
	if (const auto screen = ScreenManager::get<ScreenFestivalObjectives>()) tap(screen, "on_launcher_click");
	buy_in<WidgetProductFestivalRewardBundle>(wait_for<ScreenFestivalLauncher>());
	expect("Currency:Premium*:Spent", "TierType=Bronze Price=25 ProductType=FestivalRewardBundle "
	                                  "PurchaseType=Default Source=ProductFestivalRewardBundle UniqueID=* "
	                                  "Currency_Current_Premium=* ScreenName=* ShowSource=* Value=25");
}

void leave_and_return()
{
	engine::Loop::current().pause(true);
	Player::step();
	auto& plugin =
	    dynamic_cast<platform::DesktopLocalNotifications&>(platform::LocalNotifications::instance());
	plugin.deliver(R"({"identifier_name":"DailyReward"})");
	plugin.deliver(R"({"identifier_name":"BoardFull"})");
	engine::Loop::current().pause(false);
	run_for(1);
	expect("Notifications:Local:Sent", "Name=DailyReward,BoardFull");
	go_home();
	tap(open_menu(), "on_settings_click");
	wait_for<ScreenSettings>()->on_notifications_click();
	expect("Notifications:Toggled", "IsActive=False");
}

void sign_out_and_in()
{
	tap(open_menu(), "on_settings_click");
	wait_for<ScreenSettings>()->on_game_social_click();
	tap(wait_for<PopupGameSocial>(), "on_confirm_click", 1);
	expect("Gameplay:GooglePlayGames:SignedOut");
	wait_for<ScreenSettings>()->on_game_social_click();
	run_for(1);
	expect("Gameplay:GooglePlayGames:SignedIn");
}

} // namespace

TEST_CASE("analytics: a session through the shipped game sends the event of each step")
{
	GameFolder().play([] {
		start_recording();
		economy_test::set_device_hours(12);
		start_with_festivals();
		tutorial_test::start_with_only("TutorialIntro", 1);
		start_ads();
		play_the_intro();
		for (const auto step :
		     {wait_for_merge_hint, level_up, open_an_egg_box, exchange_gems_for_cash, shop_with_game_currency,
		      collect_the_daily_reward, shop_with_money, earn_from_adverts, spin_the_wheel, spin_the_gacha,
		      move_to_the_desert, evolve_the_wolf, join_the_festival, buy_a_pack, unlock_a_lucky_event,
		      leave_and_return, sign_out_and_in}) {
			go_home();
			step();
		}
	});
}
