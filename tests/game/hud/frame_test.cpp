// The back key on every screen, and the HUD with all its parts shown.
#include "app/samples.h"
#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/ui/widget.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/hud/flyoffs/flyoff_base.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/toasts/toast_message.h"
#include "game/hud/toasts/toaster.h"
#include "game/rewards/wheel/toast_fortune_wheel.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/product_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/festival.h"
#include "tests/support/film.h"
#include "tests/support/touch.h"

#include <cstdlib>
#include <map>

using namespace hud_test;

TEST_CASE("the back key leads from every screen to the habitat, and then to the quit popup")
{
	constexpr int MAX_PRESSES = 20; // one a second; a celebration ignores the key until it has played
	for (const std::string_view class_name : UITemplateManager::class_names()) {
		if (!class_name.starts_with("Screen") || !UITemplateManager::has_template(class_name)) continue;
		if (class_name == "ScreenCloudPatch") continue; // the support tool asks to quit at once
		const std::string name(class_name);
		CAPTURE(name);
		GameFolder().play([&] {
			start_with_festivals();
			run_to_habitat();
			ProductManager::set_IsShopUnlocked(true);
			ScreenManager::show(name, Sample::arguments_of(name));
			run_until([&] { return ScreenManager::is_active(name); }, 5);
			run_for(1);
			REQUIRE(ScreenManager::is_active(name));

			for (int press = 0; press < MAX_PRESSES && !PopupManager::is_active<PopupQuitGame>(); ++press) {
				Player::tap(engine::Key::Escape);
				run_for(1);
			}
			REQUIRE(PopupManager::is_active<PopupQuitGame>());
			CHECK(ScreenManager::is_active<ScreenHabitat>());
			CHECK(ScreenManager::stack().size() == 1);
		});
	}
}

TEST_CASE("dragging across a popup's dimmer does not uncover the HUD")
{
	play_at_habitat([] {
		Player::tap(engine::Key::Escape);
		run_for(1);
		Player::drag({0, -600}, {0, 600});
		tap(HUD::Bottom(), "on_menu_click", 1);
		CHECK(PopupManager::is_active<PopupQuitGame>());
		CHECK(ScreenManager::is_active<ScreenHabitat>());
	});
}

// ---- The full HUD

static void start_sale()
{
	CurrencyPremiumSale::END_DATE = Main::get_date(Main::CurrentTime() + 23.9 * 3600);
	SaveSystem::set_double("Main::InstallTime",
	                       Main::CurrentTime() - 2 * CurrencyPremiumSale::SECONDS_NEW_USER_RESTRICTION);
	Main::update_times();
	CurrencyPremiumSale::setup();
}

static void fill_board_and_queue()
{
	for (const Ptr<Candy>& candy : BoardManager::get_candy()) BoardManager::remove(candy);
	BoardManager::create_candy(CandyManager::get_definition(3), BoardManager::NumSockets() + 120,
	                           CandySource::Reward);
}

static void start_combo()
{
	for (int merge = 0; merge < BoardManager::MERGE_COMBO_MIN; ++merge) {
		const auto [candy, other] = BoardManager::find_merge_pair();
		BoardManager::move_object(candy, BoardManager::get_socket(other));
		run_for(0.3);
	}
}

static void show_everything()
{
	start_with_festivals();
	habitat_test::stock(HabitatType::GrasslandMeadow, 3);
	PlayerManager::set_Level(20);
	PlayerManager::refresh();
	unlock_festivals();
	ProductManager::set_IsShopUnlocked(true);
	for (const CurrencyType type : {CurrencyType::Premium, CurrencyType::Treat, CurrencyType::Festival})
		CurrencyManager::add_amount(type, 8888, CurrencySource::Debug);
	CurrencyManager::add_amount(CurrencyType::Soft, 888.88e9, CurrencySource::Debug);
	CurrencyManager::add_amount(CurrencyType::TokenFortuneWheel, 1, CurrencySource::Debug);
	start_sale();
	Toaster::set_IsUnlocked(false); // Polling would use up the toasts before the picture is complete.
	// Its popup would keep the toasts away.
	hadrix::ABVariables::CANDY_VIDEO_BOX_UPGRADE_OFFER_CHANCE->var_value_changed_listener(0.f);
	habitat_test::visit();
	CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed(), CurrencySource::Debug);
	fill_board_and_queue();
	run_for(5);
	PopupManager::dismiss_all();

	ProfitBoostManager::activate_boost(LineageManager::ActiveLineageType(), ProfitBoostSource::Video);
	LuckyEventManager::claim(LuckyEventManager::create_lucky_event(
	    LuckyEventManager::get_definition(LuckyEventType::AnimalProfit, /*is_deluxe=*/false),
	    LuckyEventSource::Debug));
	HUD::refresh();
	run_for(1);
	HUD::Toaster()->request_toast<ToastFortuneWheel>();
	HUD::Toaster()->get<ToastMessage>()->request("Merge two candies to get a better one", 10, "");
	start_combo();
	HUD::Bottom()->toggle_currency_festival(true);
	run_for(1.5);
}

static engine::Rect area_of(const engine::SceneObject& object)
{
	engine::Rect area = object.get<engine::UIWidget>()->rect();
	const engine::Vec2 place = Player::place_of(object);
	area.x += place.x;
	area.y += place.y;
	return area;
}

// FILM=folder also saves the picture there.
TEST_CASE("with everything shown at once, no two parts of the HUD overlap")
{
	GameFolder().play([] {
		show_everything();
		if (const char* const folder = std::getenv("FILM")) Film(folder, 720, 1280).shoot("full_hud");

		std::map<std::string, engine::SceneObject*> parts;
		for (const char* const name :
		     {"Income", "display_currency_premium_sale", "display_lucky_event", "display_profit_boost_active",
		      "widget_egg_objective", "widget_queued_objects"})
			parts[name] = HUD::Top()->object().find(name);
		for (const char* const name :
		     {"widget_merge_combo", "widget_currency_festival", "widget_button_decrement",
		      "widget_button_increment", "widget_button_max", "Collection", "widget_button_player_level_up",
		      "label_timer_festival"})
			parts[name] = HUD::Bottom()->object().find(name);
		for (const CurrencyType type :
		     {CurrencyType::XP, CurrencyType::Soft, CurrencyType::Premium, CurrencyType::Treat})
			parts["counter " + std::to_string(int(type))] = SceneNode(HUD::Top()->get_widget(type)).get();
		for (const ToastSide side : {ToastSide::Left, ToastSide::Right})
			parts["toast " + std::to_string(int(side))] =
			    SceneNode(HUD::Toaster()->get_toast_active(side)).get();
		parts["message"] = SceneNode(HUD::Toaster()->get<ToastMessage>()).get();

		for (const auto& [name, part] : parts) REQUIRE_MESSAGE((part && part->active_in_hierarchy()), name);
		for (auto one = parts.begin(); one != parts.end(); ++one)
			for (auto other = std::next(one); other != parts.end(); ++other)
				CHECK_MESSAGE(!area_of(*one->second).overlaps(area_of(*other->second)), one->first, " and ",
				              other->first);
	});
}

TEST_CASE("the row below the board has equal margins, with and without the buttons for the candy's level")
{
	for (const int32_t level : {1, 3})
		GameFolder().play([=] {
			CAPTURE(level);
			run_until([] { return Main::IsGamePlayable(); });
			PlayerManager::set_Level(level);
			PlayerManager::refresh();
			habitat_test::visit();
			float left = 0, right = 0;
			for (const char* const name : {"Collection", "widget_button_soft", "widget_button_max"}) {
				const engine::SceneObject& part = *HUD::Bottom()->object().find(name);
				if (!part.active_in_hierarchy()) continue;
				left = std::min(left, area_of(part).x);
				right = std::max(right, area_of(part).x + area_of(part).width);
			}
			CHECK(left == doctest::Approx(-right));
		});
}

// Returns the plate of the short notice whose text begins like this.
static engine::SceneObject* wait_for_notice(std::string_view text)
{
	engine::SceneObject* plate = nullptr;
	run_until(
	    [&] {
		    for (const engine::UILabel* const label :
		         engine::Loop::current().root().all_in_children<engine::UILabel>(/*with_inactive=*/false))
			    if (label->text().starts_with(text) && label->object().in_parents<FlyoffBase>())
				    plate = label->object().parent();
		    return plate;
	    },
	    3);
	run_for(0.3);
	return plate;
}

TEST_CASE("a notice leaves free what it is about: the festival's counter, and the other candies of a combo")
{
	GameFolder().play([] {
		start_with_festivals();
		run_until([] { return Main::IsGamePlayable(); });
		PlayerManager::set_Level(12);
		PlayerManager::refresh();
		unlock_festivals();
		habitat_test::visit();
		HUD::Bottom()->toggle_currency_festival(true);
		run_for(0.5);
		FlyoffManager::show_flyoffs(Main::Data(), CurrencyType::Festival, 1, HUD::Bottom(),
		                            /*show_text=*/true, /*add_duration_text=*/false);
		const engine::SceneObject& gain = *wait_for_notice("+1");
		CHECK_FALSE(area_of(gain).overlaps(area_of(HUD::Bottom()->WidgetCurrencyFestival()->object())));

		habitat_test::remove_eggs();
		while (BoardManager::has_empty_socket()) habitat_test::put_candy(2);
		start_combo();
		const engine::SceneObject& combo = *wait_for_notice("x2");
		const engine::SceneObject& cell = HUD::Bottom()->Board()->sockets().front()->object();
		const auto width = [](const engine::SceneObject& object) {
			return object.get<engine::UIWidget>()->width() * object.world().scale.x;
		};
		CHECK(width(combo) < width(cell));

		const auto [candy, other] = BoardManager::find_merge_pair();
		BoardManager::move_object(candy, BoardManager::get_socket(other));
		const engine::SceneObject& third = *wait_for_notice("x3");
		CHECK_FALSE(
		    area_of(third).overlaps(area_of(*wait_for_notice("Nice!")))); // praise for the third merge

		const Ptr<Animal> animal = AnimalManager::create_animal(AnimalType::Peacock, AnimalSource::Debug);
		ScreenManager::show<ScreenAnimalAcquired>({animal, UISource::DebugMenu});
		run_for(2);
		FlyoffManager::show_flyoffs(Main::Data(), CurrencyType::Festival, 7, HUD::Bottom(),
		                            /*show_text=*/true, /*add_duration_text=*/false);
		const engine::Rect late_gain = area_of(*wait_for_notice("+7"));
		const engine::Rect button =
		    area_of(*ScreenManager::get_active()->object().find("widget_button_habitat"));
		CHECK(late_gain.y + late_gain.height < button.y + button.height / 2); // beneath its words
	});
}
