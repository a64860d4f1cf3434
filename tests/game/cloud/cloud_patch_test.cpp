// How the player's game receives, offers and grants support patches.
#include "engine/core/loop.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/ui/popup_cloud_patch.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/animal_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_source.h"
#include "game/enums/egg_type.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/qa/screen_user_feedback.h"
#include "game/save/save_system.h"
#include "game/save/save_writer.h"
#include "game/shop/product_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "platform/servers/server_sessions.h"
#include "tests/game/cloud/cloud_fixture.h"
#include "tests/support/servers.h"
#include "tests/support/touch.h"

#include <limits>

using namespace game;
using hadrix::QVCloudSaveManager;

static constexpr const char* MESSAGE = CloudPatchHandler::SAVE_KEY_MESSAGE_TO_USER;
static const std::string CANDY = CloudPatchHandler::SAVE_KEY_CANDY_LEVEL;

static SaveData patch_of_bronze_tickets(double amount)
{
	SaveData patch;
	patch.strings[MESSAGE] = "Sorry for the [lost] tickets!";
	patch.doubles["TokenGachaBronze"] = amount;
	return patch;
}

static double tickets() { return CurrencyManager::get_amount(CurrencyType::TokenGachaBronze); }

static void start_online()
{
	go_online();
	run_to_habitat();
	run_for(1);
}

static void fetch()
{
	CloudPatchHandler::get_new_cloud_data();
	run_for(1);
}

static bool s_is_marker = false;
static void note_state(const std::string&, int32_t, const std::string& data) { s_is_marker = data == "AA=="; }

// Returns whether the server holds the marker of a granted patch. The handler of patches does not notice the
// request.
static bool is_marker_on_server()
{
	SaveSystem::finish_writing();
	run_for(0.1);
	wait_for_posts();
	CloudPatchHandler::remove_listeners();
	QVCloudSaveManager::OnSaveStateLoadSuccessEvent.add<&note_state>();
	QVCloudSaveManager::load_header(CloudPatchHandler::CloudPatchID(), {});
	run_for(0.3);
	QVCloudSaveManager::load_latest_save_state(CloudPatchHandler::CloudPatchID(), {},
	                                           CloudPatchHandler::SAVE_TYPE);
	run_for(0.3);
	CloudPatchHandler::add_listeners();
	return s_is_marker;
}

TEST_CASE("cloud patch: invalid payloads are refused, and the amounts of valid ones are checked")
{
	GameFolder().play([] {
		run_to_habitat();
		expect_report("not Base64");
		expect_report("The save is damaged");
		SaveData only_message, no_message;
		only_message.strings[MESSAGE] = "Hello";
		no_message.ints["Tiger"] = 1;
		for (const std::string& payload : {std::string("AA=="), std::string("?"), std::string("AAAAAAAA"),
		                                   payload_of(only_message), payload_of(no_message)}) {
			CHECK_FALSE(CloudPatchHandler::parse_data(payload));
			CHECK_FALSE(PopupCloudPatch::IsPending());
		}

		SaveData patch = only_message;
		patch.ints = {{CANDY + "3", 2'000'000'000},
		              {CANDY + "4", -1},
		              {CANDY + "9999", 1},
		              {CANDY + "x", 5},
		              {"Basic_01_05", 0},
		              {"Basic_01_03", 2},
		              {"Invalid", 6},
		              {"tiger", 7},
		              {"Giraffe", -3}};
		patch.doubles = {{"Premium", -5}, {"Soft", std::numeric_limits<double>::infinity()}};
		REQUIRE(CloudPatchHandler::parse_data(payload_of(patch)));
		CHECK(CloudPatchHandler::CurrencyDelta().empty());
		CHECK(CloudPatchHandler::Candy() == std::map{std::pair{3, QueueManager::QUEUE_LIMIT}});
		CHECK(CloudPatchHandler::EggTypes() == std::map{std::pair{EggType::Basic_01_03, 2}});
		CHECK(CloudPatchHandler::AnimalTypes().size() == 1);
		const int32_t eggs_before = EggManager::NumEggs();
		CloudPatchHandler::load();
		CHECK(BoardManager::get_egg(EggSource::CloudPatch));
		CHECK(EggManager::NumEggs() == eggs_before + 2);
		CHECK(SaveSystem::get_int(CANDY + "x") == 5);
		CHECK(SaveSystem::get_int("Invalid") == 6);
		CHECK(SaveSystem::get_int("tiger") == 7);
		CHECK_FALSE(SaveSystem::has_key(CANDY + "4", SaveKeyType::Int));
		CHECK_FALSE(SaveSystem::has_key(MESSAGE, SaveKeyType::String));
	});
}

TEST_CASE("cloud patch: a failed fetch does not block later ones, and the back key claims the patch")
{
	GameFolder().play([] {
		run_to_habitat();
		fetch();
		go_online();
		run_for(3);
		put_in_cloud(CloudPatchHandler::SAVE_TYPE, patch_of_bronze_tickets(3));
		CloudSaveHandler::IsRequestingHeader = true;
		fetch();
		CHECK_FALSE(PopupCloudPatch::IsPending());
		CloudSaveHandler::IsRequestingHeader = false;
		cut_off_servers();
		fetch();
		restore_servers();
		fetch();

		const double before = tickets();
		PopupCloudPatch& popup = *wait_for<PopupCloudPatch>();
		CHECK(shows(popup, "Sorry for the [lost] tickets!"));
		CHECK(popup.object().all_in_children<WidgetEggInfo>(/*with_inactive=*/false).empty());
		Player::tap(engine::Key::Escape);
		run_for(3);
		CHECK(tickets() == before + 3);
		CHECK(PopupManager::stack().empty());
		CHECK(is_marker_on_server());
	});
}

TEST_CASE("cloud patch: a patch arrives although the account's session has expired")
{
	GameFolder folder;
	folder.play([] { start_online(); });
	folder.play([] {
		engine::Date::set_utc_now(
		    engine::Date::utc_now().add_seconds(2 * platform::ServerSessions::TOKEN_LIFETIME));
		start_online();
		put_in_cloud(CloudPatchHandler::SAVE_TYPE, patch_of_bronze_tickets(3));
		fetch();
		REQUIRE(PopupCloudPatch::IsPending());
		PopupManager::dismiss_all(); // those that welcome a returning player
		PopupCloudPatch::show_if_pending(UISource::DebugMenu);
		PopupCloudPatch& popup = *wait_for<PopupCloudPatch>();
		const double before = tickets();
		tap(popup, "on_claim_click", 3);
		CHECK(tickets() == before + 3);
		CHECK(is_marker_on_server());
	});
}

TEST_CASE("cloud patch: a popup that is covered during its claim does not come back empty")
{
	GameFolder().play([] {
		run_to_habitat();
		SaveData patch = patch_of_bronze_tickets(1);
		patch.doubles["Premium"] = 50;
		CloudPatchHandler::parse_data(payload_of(patch));
		PopupCloudPatch::show_if_pending(UISource::DebugMenu);
		tap(wait_for<PopupCloudPatch>(), "on_claim_click");
		PopupManager::show<PopupGenericMessage>({"Title", "Message", UISource::DebugMenu});
		wait_for<PopupGenericMessage>()->on_dismiss_click();
		run_for(1);
		CHECK(PopupManager::stack().empty());
	});
}

TEST_CASE("cloud patch: a patch is granted exactly once, at whatever step the game is killed")
{
	enum Step { Offered, Granted, Saved, MarkerRefused, MarkerSent, MarkerPosted };
	for (const Step last_step : {Offered, Granted, Saved, MarkerRefused, MarkerSent, MarkerPosted}) {
		CAPTURE(last_step);
		GameFolder folder;
		folder.play_and_kill([last_step] {
			start_online();
			CurrencyManager::set_amount(CurrencyType::TokenGachaBronze, 0, CurrencySource::Debug);
			SaveSystem::set_int(ScreenUserFeedback::SAVE_KEY_NUM_EMAIL_SENT, 1);
			engine::Loop::current().pause(true); // saves, with the player id
			engine::Loop::current().pause(false);
			put_in_cloud(CloudPatchHandler::SAVE_TYPE, patch_of_bronze_tickets(3));
			PopupCloudPatch& popup = *wait_for<PopupCloudPatch>(); // fetched 10 s after the return
			if (last_step == Offered) return;
			popup.on_claim_click();
			CHECK(tickets() == 3);
			CHECK_FALSE(hadrix::QVCloudDataHandler::IsPostProcessBusy());
			if (last_step == Granted) return;
			Main::save();
			SaveSystem::finish_writing();
			if (last_step == Saved) return;
			if (last_step == MarkerRefused) cut_off_servers();
			run_until(&hadrix::QVCloudDataHandler::IsPostProcessBusy);
			if (last_step != MarkerSent) wait_for_posts();
		});
		folder.play([last_step] {
			start_online();
			CHECK(tickets() == (last_step >= Saved ? 3 : 0));
			run_for(10.5);
			CHECK(PopupCloudPatch::IsPending() == (last_step < Saved));
			if (last_step < Saved) tap(wait_for<PopupCloudPatch>(), "on_claim_click");
			run_for(1);
			CHECK(is_marker_on_server());
			CHECK(tickets() == 3);
		});
	}
}

static void save_now()
{
	Main::save();
	SaveSystem::finish_writing();
}

static void save_on_egg(BoardSocket&, const Ptr<Egg>&) { save_now(); }

TEST_CASE("cloud patch: no save contains only a part of a patch")
{
	GameFolder folder;
	folder.play_and_kill([] {
		run_to_habitat();
		save_now();
		SaveData patch = patch_of_bronze_tickets(3);
		patch.ints = {{"Basic_01_03", 1}, {"Test::Patched", 1}};
		REQUIRE(CloudPatchHandler::parse_data(payload_of(patch)));
		BoardManager::on_egg_created_event.add<&save_on_egg>(); // as a tutorial that the egg starts would
		CloudPatchHandler::load();
		REQUIRE(BoardManager::get_egg(EggSource::CloudPatch));
	});
	folder.play([] { CHECK(SaveSystem::get_int("Test::Patched") == 0); });
}

TEST_CASE("cloud patch: a patch with every animal, egg and currency name is shown, claimed and saved")
{
	GameFolder folder;
	folder.play([] {
		run_to_habitat();
		SaveData patch = patch_of_bronze_tickets(1);
		for (const auto& member : engine::members_of<AnimalType>()) patch.ints[member.name] = 1;
		for (const auto& member : engine::members_of<EggType>()) patch.ints[member.name] = 1;
		for (const auto& member : engine::members_of<CurrencyType>()) patch.doubles[member.name] = 1;
		REQUIRE(CloudPatchHandler::parse_data(payload_of(patch)));
		PopupCloudPatch::show_if_pending(UISource::DebugMenu);
		tap(wait_for<PopupCloudPatch>(), "on_claim_click", 5);
		CHECK_FALSE(PopupManager::is_active<PopupCloudPatch>());
	});
	folder.play([] {
		run_to_habitat();
		CHECK(AnimalManager::is_acquired(AnimalType::Giraffe));
	});
}

TEST_CASE("cloud patch: a patch that arrives while another is shown is offered and granted after it")
{
	GameFolder().play([] {
		start_online();
		const double before = tickets();
		put_in_cloud(CloudPatchHandler::SAVE_TYPE, patch_of_bronze_tickets(1));
		fetch();
		PopupCloudPatch& popup = *wait_for<PopupCloudPatch>();
		SaveData newer = patch_of_bronze_tickets(20);
		newer.strings[MESSAGE] = "And this.";
		for (const SaveData& patch : {patch_of_bronze_tickets(300), newer}) {
			fetch(); // brings the shown patch again
			put_in_cloud(CloudPatchHandler::SAVE_TYPE, patch);
			fetch();
		}
		tap(popup, "on_claim_click");
		CHECK(tickets() == before + 1);
		run_until([] { return !PopupManager::is_active<PopupCloudPatch>(); });
		CHECK_FALSE(is_marker_on_server());

		tap(wait_for<PopupCloudPatch>(), "on_claim_click");
		CHECK(tickets() == before + 21);
		run_for(5);
		CHECK(PopupManager::stack().empty());
		CHECK(is_marker_on_server());
	});
}

TEST_CASE("cloud patch: an animal that the player owns already is shown and paid as treats")
{
	GameFolder().play([] {
		run_to_habitat();
		AnimalManager::create_animal(AnimalType::Giraffe, AnimalSource::UnitTest);
		SaveData patch = patch_of_bronze_tickets(1);
		patch.ints = {{"Giraffe", 1}, {"WolfGrey", 1}};
		patch.doubles["Treat"] = 5;
		REQUIRE(CloudPatchHandler::parse_data(payload_of(patch)));
		PopupCloudPatch::show_if_pending(UISource::DebugMenu);
		PopupCloudPatch& popup = *wait_for<PopupCloudPatch>();
		CHECK(popup.object().all_in_children<WidgetAnimalInfo>(/*with_inactive=*/false).size() == 1);
		CHECK(popup.object().all_in_children<WidgetCurrencyDelta>(/*with_inactive=*/false).size() == 2);
		const double before = CurrencyManager::get_amount(CurrencyType::Treat);
		tap(popup, "on_claim_click");
		const double pay =
		    AnimalManager::get_currency_treat_amount(AnimalManager::get_definition(AnimalType::Giraffe));
		CHECK(pay > 0);
		CHECK(CurrencyManager::get_amount(CurrencyType::Treat) == before + 5 + pay);
		CHECK(AnimalManager::is_acquired(AnimalType::WolfGrey));
	});
}

TEST_CASE("cloud patch: a raised player level also raises the shop level and the quick-buy level at once")
{
	GameFolder().play([] {
		run_to_habitat();
		SaveData patch = patch_of_bronze_tickets(1);
		patch.ints[PlayerManager::SAVE_KEY_LEVEL] = 30;
		REQUIRE(CloudPatchHandler::parse_data(payload_of(patch)));
		PopupCloudPatch::show_if_pending(UISource::DebugMenu);
		tap(wait_for<PopupCloudPatch>(), "on_claim_click", 3);
		const int32_t shop_level = ProductManager::ShopLevel();
		const int32_t quick_buy = CandyManager::QuickBuy();
		ProductManager::refresh(); // as a restart does
		CandyManager::refresh();
		CHECK(shop_level > 1);
		CHECK(shop_level == ProductManager::ShopLevel());
		CHECK(quick_buy > 1);
		CHECK(quick_buy == CandyManager::QuickBuy());
	});
}

TEST_CASE("cloud patch: the marker of a granted patch is sent only after a save, and hides no newer patch")
{
	GameFolder().play([] {
		start_online();
		const double before = tickets();
		put_in_cloud(CloudPatchHandler::SAVE_TYPE, patch_of_bronze_tickets(1));
		fetch();
		SaveSystem::set_IsLoadSuccessful(false); // no save is written
		tap(wait_for<PopupCloudPatch>(), "on_claim_click", 5);
		fetch();
		CHECK_FALSE(PopupCloudPatch::IsPending());
		CHECK_FALSE(is_marker_on_server());

		put_in_cloud(CloudPatchHandler::SAVE_TYPE, patch_of_bronze_tickets(2));
		fetch();
		SaveSystem::set_IsLoadSuccessful(true);
		Main::save();
		SaveSystem::finish_writing();
		tap(wait_for<PopupCloudPatch>(), "on_claim_click");
		CHECK(tickets() == before + 3);
	});
}
