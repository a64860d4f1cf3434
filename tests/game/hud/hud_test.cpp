// The two bars of the HUD: tabs, the back key, counters and the contextual widgets.
#include "engine/content/texts.h"
#include "engine/ui/panel.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/board/ui/widget_queued_objects.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/hud/flyoffs/flyoff_texts.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/screens/screen_settings.h"
#include "game/hud/toasts/toaster.h"
#include "game/qa/screen_user_feedback.h"
#include "game/quests/objectives/widget_egg_objective.h"
#include "game/quests/objectives/widget_habitat_objective.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/number_texts.h"
#include "game/ui/popups/popup_quit_game.h"
#include "game/ui/widgets/widget_button_selection.h"
#include "tests/game/board/board_fixture.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/touch.h"

#include <algorithm>

using namespace hud_test;

static std::string active_screen() { return ScreenManager::get_active()->ClassName(); }

static std::string selected_tabs()
{
	std::string names;
	for (const auto* const tab : HUD::Bottom()->object().all_in_children<WidgetButtonSelection>())
		if (tab->IsSelected()) names += tab->object().name;
	return names;
}

static void press_back()
{
	Player::tap(engine::Key::Escape);
	run_for(2);
}

TEST_CASE("each tab opens its screen, and the back key leads from there to the habitat and the quit popup")
{
	play_at_habitat([] {
		const struct {
			const char* action;
			const char* screen;
			const char* tab;
		} CASES[] = {{"on_map_click", "ScreenMap", "widget_button_map"},
		             {"on_menu_click", "ScreenMenu", "widget_button_settings"},
		             {"on_animal_inventory_click", "ScreenAnimalInventory", ""}};
		for (const auto& each : CASES) {
			INFO(each.screen);
			tap(HUD::Bottom(), each.action, 1);
			run_until([] { return !ScreenManager::IsInstantiating(); }); // templates load in real time
			run_for(1);
			CHECK(active_screen() == each.screen);
			CHECK(selected_tabs() == each.tab);
			CHECK_FALSE(HUD::Bottom()->Board());
			press_back();
			CHECK(ScreenManager::stack().size() == 1);
			CHECK(selected_tabs() == "widget_button_habitat");
			REQUIRE(HUD::Bottom()->is_idle<WidgetBoard>());
		}

		for (const char* const action : {"on_map_click", "on_habitat_click", "on_map_click"})
			tap(HUD::Bottom(), action, 0.15); // a quick hand
		run_for(1);
		CHECK(active_screen() == "ScreenMap");
		press_back();

		Player::tap(engine::Key::Menu);
		wait_for<ScreenSettings>();
		press_back();

		HUD::Bottom()->toggle_board(false);
		run_for(1);
		press_back();
		CHECK((HUD::Bottom()->is_idle<WidgetBoard>() && !PopupManager::is_any_active()));
		HUD::disable_input(Main::Data());
		press_back();
		tap(HUD::Bottom(), "on_menu_click", 1);
		CHECK((active_screen() == "ScreenHabitat" && !PopupManager::is_any_active()));
		HUD::enable_input(Main::Data());
		press_back();
		CHECK(PopupManager::is_active<PopupQuitGame>());
		CHECK_FALSE(HUD::is_visible());
	});
}

TEST_CASE(
    "a screen that the menu loads follows it at once, and the covered one returns only if loading fails")
{
	play_at_habitat([] {
		open<ScreenUserFeedback>(); // covers the habitat, and the menu closes it
		open<ScreenMenu>();
		ScreenManager::get<ScreenMenu>()->dismiss(UISource::DebugMenu);
		ScreenManager::show("ScreenThatIsNotBuilt", {UISource::DebugMenu});
		run_until([] { return ScreenManager::is_idle<ScreenHabitat>(); }, 5);

		open<ScreenUserFeedback>();
		open<ScreenMenu>();
		tap(ScreenManager::get<ScreenMenu>(), "on_settings_click");
		bool has_habitat_shown = false;
		run_until(
		    [&] {
			    has_habitat_shown |= ScreenManager::is_active<ScreenHabitat>();
			    return ScreenManager::is_active<ScreenSettings>();
		    },
		    5);
		CHECK_FALSE(has_habitat_shown);
	});
}

TEST_CASE("a tap on a locked feature says why it is locked, and leaves the screen as it is")
{
	play_at_habitat([] {
		const std::string level = std::to_string(ProductManager::PlayerLevelRequirementShop());
		const auto check_text = [](InterfacePiece* piece, const char* action, const std::string& part) {
			tap(piece, action, 0.3);
			CHECK_MESSAGE(flying_texts().find(part) != std::string::npos, action);
			run_for(2);
			CHECK(ScreenManager::get_active()->IsIdle());
		};
		check_text(HUD::Bottom(), "on_shop_unavailable_click", level);
		check_text(HUD::Top(), "on_currency_premium_unavailable_click", level);
		check_text(HUD::Top(), "on_currency_soft_unavailable_click", level);
		check_text(HUD::Top(), "on_currency_treat_unavailable_click", level);
		check_text(HUD::Bottom(), "on_festival_unavailable_click", "11");

		tap(HUD::Bottom(), "on_menu_click", 1);
		const std::pair<const char*, std::string> entries[] = {
		    {"on_shop_unavailable_click", level},
		    {"on_fortune_wheel_unavailable_click",
		     std::to_string(FortuneWheelManager::PlayerLevelRequirement())},
		    {"on_animal_gacha_unavailable_click",
		     std::to_string(AnimalGachaManager::PlayerLevelRequirement())},
		    {"on_offerwall_unavailable_click", engine::Texts::get("ERROR_NO_INTERNET")}};
		for (const auto& [action, part] : entries) check_text(ScreenManager::get<ScreenMenu>(), action, part);
		press_back();

		const auto amount = [](CurrencyType type) -> engine::SceneObject& {
			return HUD::Top()->get_widget(type)->object().in_children<engine::UILabel>()->object();
		};
		Player::click(amount(CurrencyType::Treat));
		run_for(0.3);
		CHECK(flying_texts().find(level) != std::string::npos);
		ProductManager::set_IsShopUnlocked(true);
		HUD::refresh();
		for (const CurrencyType type : {CurrencyType::Soft, CurrencyType::Premium, CurrencyType::Treat}) {
			Player::click(amount(type));
			run_until([] { return ScreenManager::is_active<ScreenShop>(); }, 5);
			run_for(1);
			press_back();
			run_for(1);
		}
		tap(HUD::Bottom(), "on_menu_click", 1);
		tap(ScreenManager::get<ScreenMenu>(), "on_shop_click", 1);
		CHECK(active_screen() == "ScreenShop");
		CHECK(selected_tabs() == "widget_button_shop");
	});
}

TEST_CASE("the income label shows the animals' income, and a tap lists its parts until the next press")
{
	play_at_habitat([] {
		AnimalManager::create_animal(AnimalType::Peacock, AnimalSource::Debug);
		run_for(2);
		const double per_minute = ProfitManager::ProfitPerSecond() * 60;
		REQUIRE(per_minute > 0);
		const auto explains = [](const std::string& text) {
			return texts_of(HUD::Top()).find(text) != text.npos;
		};
		CHECK(explains("$" + StringHelper::to_string(per_minute, 10, true) + "/min"));
		tap(HUD::Top(), "on_profit_per_second__click", 1);
		CHECK(explains("Animals: $" + StringHelper::to_string(per_minute, 2, true) + "|Boosts: $0"));
		Player::click({0, 420});
		run_for(0.5);
		CHECK_FALSE(explains("Animals"));
	});
}

TEST_CASE("buying a candy shows its price below the coin counter and beneath popups, to new players only")
{
	static constexpr int LOWEST_POPUP = 100; // depth
	play_at_habitat([] {
		for (const auto& [level, is_expected] : {std::pair{1, true}, {6, false}}) {
			CAPTURE(level);
			PlayerManager::set_Level(level);
			CurrencyManager::add_amount(CurrencyType::Soft, 1000, CurrencySource::Debug);
			run_for(2);
			Player::click(*HUD::Bottom()->TransformWidgetQuickBuy());
			bool is_shown = false;
			const engine::SceneObject& flyoffs = *FlyoffManager::get_transform(FlyoffDepth::UI);
			for (int frame = 0; frame < 60; ++frame) {
				Player::step();
				const auto price = flyoffs.in_children<FlyoffTextDown>(/*with_inactive=*/false);
				is_shown |= bool(price);
				if (!price) continue;
				const engine::UIWidget* const text = &*price->object().in_children<engine::UILabel>();
				for (engine::UIPanel* const panel : engine::UIPanel::all())
					CHECK((panel->depth() < LOWEST_POPUP || !std::ranges::count(panel->widgets(), text)));
			}
			CHECK(is_shown == is_expected);
		}
	});
}

TEST_CASE("the sell zone is there while a candy is dragged that may be sold, but not with a level-up pending")
{
	play_at_habitat([] {
		run_until([] { return ScreenHabitat::IsScreenIdle() && BoardManager::get_egg(); });
		habitat_test::remove_eggs();
		PlayerManager::set_Level(EggManager::PlayerLevelRequirement());
		BoardGame::fill({1, 2, 3, 3});
		run_for(1);
		const auto is_zone_shown = [] { // while a candy is dragged
			const auto place_of = [](size_t index) {
				return Player::place_of(HUD::Bottom()->Board()->sockets()[index]->object());
			};
			Player::press(place_of(0));
			Player::move(place_of(1), 40);
			const bool is_shown = HUD::Bottom()->TransformWidgetCandySell()->active_in_hierarchy();
			Player::move(place_of(0), 5);
			Player::release();
			run_for(1);
			CHECK_FALSE(HUD::Bottom()->TransformWidgetCandySell()->active_in_hierarchy());
			return is_shown;
		};
		CHECK_FALSE(is_zone_shown()); // The last two candies can still be merged.
		BoardManager::remove(BoardManager::get_candy(3));
		BoardGame::put(2, 4);
		run_for(1);
		CHECK(is_zone_shown());
		CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed(), CurrencySource::Debug);
		run_for(0.5);
		REQUIRE(PlayerManager::IsPendingLevelUp());
		CHECK_FALSE(is_zone_shown());
	});
}

TEST_CASE("the queue counter shows on the habitat screen only, and each candy source has its fly-off")
{
	play_at_habitat([] {
		HUD::Bottom()->Board()->pause(Main::Data()); // otherwise it would empty the queue
		run_for(1);
		const auto enqueue = [](CandySource source) {
			QueueManager::enqueue(CandyManager::get_definition(2), source);
		};
		enqueue(CandySource::Reward);
		CHECK(num_flying<FlyoffBase>() == 0);
		CHECK(HUD::Top()->is_idle<WidgetQueuedObjects>());
		enqueue(CandySource::VideoUpgradeAccept);
		CHECK((num_flying<FlyoffCandyUpgrade>() == 1 && num_flying<FlyoffCandyBox>() == 0));
		enqueue(CandySource::VideoUpgradeAccept);
		CHECK((num_flying<FlyoffCandyUpgrade>() == 1 && num_flying<FlyoffCandyBox>() == 1));

		HUD::Top()->wait_to_toggle_queued_objects(true);
		HUD::Top()->wait_to_toggle_queued_objects(false);
		run_for(1);
		CHECK_FALSE(HUD::Top()->is_idle<WidgetQueuedObjects>());
		HUD::refresh();
		CHECK(HUD::Top()->is_idle<WidgetQueuedObjects>());
		tap(HUD::Bottom(), "on_map_click", 1);
		CHECK_FALSE(HUD::Top()->is_idle<WidgetQueuedObjects>());
	});
}

TEST_CASE("the habitat objective replaces the egg objective, and is the only one on the map")
{
	play_at_habitat([] {
		const auto shown = [] {
			return std::string(HUD::Top()->is_idle<WidgetEggObjective>() ? "egg" : "") +
			       (HUD::Top()->is_idle<WidgetHabitatObjective>() ? "habitat" : "");
		};
		CHECK(shown() == "");
		PlayerManager::set_Level(EggManager::PlayerLevelRequirement());
		HUD::refresh();
		run_for(1);
		CHECK(shown() == "egg");
		for (const AnimalType type : HabitatManager::ActiveAnimalTypes())
			if (!AnimalManager::is_acquired(type)) AnimalManager::create_animal(type, AnimalSource::Debug);
		run_for(3);
		CHECK(shown() == "habitat");
		const auto panel = HUD::Top()->object().in_children<WidgetHabitatObjective>();
		CHECK(mentions(panel.get(), "$0 / $"));
		tap(panel.get(), "on_info_click", 1);
		CHECK(texts_of(panel).find("more to open the next habitat") != std::string::npos);
		tap(HUD::Bottom(), "on_map_click", 1);
		CHECK(shown() == "habitat");
		tap(HUD::Bottom(), "on_menu_click", 1);
		CHECK(shown() == "");
	});
}

TEST_CASE("while a level-up is pending, its button takes the place of the one that buys and opens its screen")
{
	play_at_habitat([] {
		const engine::Vec2 buy = Player::place_of(*HUD::Bottom()->object().find("widget_button_soft"));
		while (!PlayerManager::IsPendingLevelUp())
			CurrencyManager::add_amount(CurrencyType::XP, 10, CurrencySource::Debug);
		run_for(1);
		Player::click(buy);
		run_for(1);
		CHECK(active_screen() == "ScreenPlayerLevelUp");
	});
}

TEST_CASE("a counter is in front while a popup asks for it, and all kinds of gems share one counter")
{
	play_at_habitat([] {
		WidgetCurrency* const gems = HUD::Top()->get_widget(CurrencyType::PremiumVideo);
		REQUIRE(gems);
		CHECK_FALSE(gems->IsPulledToForeground());
		PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
		engine::find_field(*PopupManager::get_active(), "pull_currency_premium").as<bool>() = true;
		run_for(0.5);
		CHECK(gems->IsPulledToForeground());
		CHECK_FALSE(HUD::Top()->get_widget(CurrencyType::Soft)->IsPulledToForeground());
		PopupManager::dismiss_all();
		run_for(0.5);
		CHECK_FALSE(gems->IsPulledToForeground());

		gems->dismiss(/*is_tween_skipped=*/true);
		CHECK_FALSE(HUD::Top()->get_widget(CurrencyType::Premium));
		CHECK(HUD::Top()->get_widget(CurrencyType::Premium, /*include_inactive=*/true) == gems);
	});
}
