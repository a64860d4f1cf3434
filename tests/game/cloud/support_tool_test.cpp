// The support tool, used by touch and keyboard, and its patches in a player's game.
#include "engine/system/files.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/popup_list.h"
#include "engine/ui/touch/text_input.h"
#include "framework/social/facebook/qv_facebook_friend.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/base/game_settings.h"
#include "game/board/board_manager.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/ui/popup_cloud_patch.h"
#include "game/cloud/ui/screen_cloud_patch.h"
#include "game/cloud/ui/widget_cloud_patch.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_type.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_source.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/screens/screen_settings.h"
#include "game/qa/screen_user_feedback.h"
#include "game/save/save_system.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "platform/facebook/scripted_facebook_module.h"
#include "tests/game/cloud/cloud_fixture.h"
#include "tests/support/servers.h"
#include "tests/support/smtp_server.h"
#include "tests/support/touch.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

using namespace game;
using engine::SceneObject;
using engine::UIInput;
using engine::UIPopupList;
using Texts = std::vector<std::string>;

static ScreenCloudPatch& tool() { return *ScreenManager::get<ScreenCloudPatch>(); }
static SceneObject& part(const char* name) { return *tool().object().find(name); }
static bool is_shown(const char* name) { return part(name).active_in_hierarchy(); }
static std::string text_of(SceneObject& object) { return object.in_children<engine::UILabel>()->text(); }

static void write(SceneObject& input, const std::string& text)
{
	input.get<UIInput>()->set_text("");
	Player::click(input);
	for (const char letter : text) Player::type({letter});
	Player::step();
}

// Returns a row of a section. Rows further down than the fourth are out of view.
static SceneObject& row(const char* section, size_t index = 0) { return *part(section).children()[index]; }

// Scrolls the list until the item is in view, and clicks it.
static void choose(SceneObject& object, const std::string& item)
{
	UIPopupList& list = *object.in_children<UIPopupList>();
	Player::click(list.object());
	run_for(0.1);
	REQUIRE(list.is_open());
	const engine::Vec2 middle = Player::place_of(*list.DropDownList());
	const SceneObject& entry = *list.DropDownList()->find(item);
	for (int drags = 0; drags < 100 && Player::place_of(entry).y < middle.y - 150; ++drags) {
		Player::press({middle.x, middle.y - 120});
		Player::move({middle.x, middle.y + 120}, /*frames=*/4);
		Player::step(10); // a pause leaves no momentum
		Player::release();
		run_for(0.3);
	}
	Player::click(entry);
	Player::step();
	REQUIRE(list.value() == item);
}

static void grant(SceneObject& row, const std::string& item, const std::string& value)
{
	choose(row, item);
	write(*row.find("input_value"), value);
}

static void configure_staff()
{
	GameSettings::Instance().m_email_suffix = "@staff.example";
	GameSettings::Instance().m_developer_email = "one@staff.example, two@staff.example";
	setenv(ScreenCloudPatch::PASSWORD_VARIABLE, engine::to_base64("lantern7").c_str(), /*overwrite=*/true);
}

static void start_tool()
{
	BuildFlags::IsCustomerSupportTool = true;
	run_until([] { return Main::IsGamePlayable(); });
	run_for(1);
	REQUIRE(ScreenManager::is_active<ScreenCloudPatch>());
}

static void log_in(const std::string& address = "ada@staff.example", const std::string& password = "lantern7")
{
	write(part("input_admin"), address);
	write(part("input_password"), password);
	tap(tool(), "on_login_click", 0.2);
}

static void address_to(const std::string& player_id)
{
	write(part("input_user_id"), player_id);
	write(part("input_message"), "Sorry!");
}

static void send()
{
	tap(tool(), "on_validate_click", 0.2);
	tap(tool(), "on_send_click", 0.2);
	run_until([] { return is_shown("display_complete"); }, ScreenCloudPatch::POST_TIMEOUT + 1);
}

TEST_CASE("support tool: a patch with every kind of entry reaches the player once")
{
	GameFolder player, staff;
	setenv("TALLOWICK_SERVERS", (staff.path() + "/shared").c_str(), /*overwrite=*/true);
	player.play([&] {
		run_to_habitat();
		SaveSystem::set_int(ScreenUserFeedback::SAVE_KEY_NUM_EMAIL_SENT, 1);
		CurrencyManager::set_amount(CurrencyType::Premium, 0, CurrencySource::Debug);
		REQUIRE(engine::replace_file(staff.path() + "/id", CloudPatchHandler::CloudPatchID()));
	});
	staff.play([&] {
		SmtpServer mail_server;
		mail_server.use_as_mail_host();
		configure_staff();
		start_tool();
		go_online();
		log_in();
		const std::string id = engine::read_file(staff.path() + "/id").value();
		address_to(" " + id);
		grant(row("display_currency", 0), "Premium", "20000");
		grant(row("display_currency", 1), "Soft", "1.5e6");
		tap(tool(), "on_animals_click", 0.2);
		grant(row("display_animals"), "Giraffe", "1");
		tap(tool(), "on_candy_click", 0.2);
		write(*row("display_candy").find("input_level"), "5");
		write(*row("display_candy").find("input_value"), "3");
		tap(tool(), "on_eggs_click", 0.2);
		grant(row("display_eggs"), "Basic_02_05", "1");
		tap(tool(), "on_advanced_click", 0.2);
		const Texts types{"int", "float", "double", "string"};
		for (size_t i = 0; i < types.size(); ++i) {
			write(*row("display_advanced", i).find("input_save_key"), "Test::" + types[i]);
			grant(row("display_advanced", i), types[i], i == 0 ? "7" : "0.25");
		}
		send();
		CHECK(is_shown("display_success"));

		const ReceivedMail receipt = mail_server.mails().at(0);
		const std::string separator = ScreenCloudPatch::SEPARATOR + std::string("\n");
		CHECK(receipt.recipients == Texts{"one@staff.example", "two@staff.example"});
		CHECK(receipt.headers.at("Subject") == "Quib::CloudSavePatch || " + id);
		CHECK(receipt.body ==
		      "Receipt of Customer Support Transaction\n\nAdmin: ada@staff.example\n"
		      "Target User ID: " +
		          id + "\n" + separator + "Sorry!\n" + separator +
		          "Basic_02_05: 1\nCloudPatchHandler::CandyLevel5: 3\nGiraffe: 1\nTest::int: 7\n"
		          "Test::float: 0.25\nPremium: 14000\nSoft: 1500000\nTest::double: 0.25\n"
		          "Test::string: 0.25");
		Main::save();
		SaveSystem::finish_writing();
		const SaveData file =
		    SaveStateExporter::load_from_file(ScreenCloudPatch::SAVE_FILE_NAME_PATCH).value();
		CHECK(file.doubles.at("Premium") == 14000);
		CHECK_FALSE(SaveStateExporter::is_file_on_disk(SaveSystem::SAVE_FILE_NAME_DEFAULT));
	});
	for (const bool is_first_visit : {true, false})
		player.play([is_first_visit] {
			go_online();
			run_to_habitat();
			run_for(11);
			REQUIRE(PopupCloudPatch::IsPending() == is_first_visit);
			if (is_first_visit) {
				tap(wait_for<PopupCloudPatch>(), "on_claim_click");
				CHECK(BoardManager::get_egg(EggSource::CloudPatch));
				CHECK(BoardManager::get_candy_box(CandySource::CloudPatch));
				run_until([] { return !PopupManager::is_active<PopupCloudPatch>(); }, /*seconds=*/5);
			}
			CHECK(CurrencyManager::get_amount(CurrencyType::Premium) == 14000);
			CHECK(CurrencyManager::get_amount(CurrencyType::Soft) >= 1.5e6);
			CHECK(AnimalManager::is_acquired(AnimalType::Giraffe));
			CHECK(SaveSystem::get_int("Test::int") == 7);
			CHECK(SaveSystem::get_float("Test::float") == 0.25f);
			CHECK(SaveSystem::get_double("Test::double") == 0.25);
			CHECK(SaveSystem::get_string("Test::string") == "0.25");
		});
	unsetenv("TALLOWICK_SERVERS");
}

TEST_CASE("support tool: only staff with the password can log in, and nobody with the shipped settings")
{
	GameFolder().play([] {
		unsetenv(ScreenCloudPatch::PASSWORD_VARIABLE);
		start_tool();
		const auto marks = [] { return std::pair(is_shown("error_admin"), is_shown("error_password")); };
		log_in("", "");
		CHECK(marks() == std::pair(true, true));
		configure_staff();
		log_in("ada@staff.example.org", "lantern7");
		CHECK(marks() == std::pair(true, false));
		CHECK(text_of(part("input_password")) == "********");
		log_in("ada@staff.example", "lantern8");
		CHECK(marks() == std::pair(false, true));
		CHECK_FALSE(is_shown("display_form"));
		log_in(" ada@staff.example ", " lantern7 ");
		CHECK(is_shown("display_form"));
		Player::tap(engine::Key::Escape);
		wait_for<PopupQuitGame>();
	});
}

TEST_CASE("support tool: nobody can log in on the players' build, whatever its settings")
{
	GameFolder().play([] {
		configure_staff();
		run_to_habitat();
		ScreenManager::show<ScreenCloudPatch>({UISource::DebugMenu});
		run_for(1);
		log_in();
		CHECK(is_shown("error_admin"));
		CHECK_FALSE(is_shown("display_form"));
	});
}

TEST_CASE("support tool: rows search and correct their inputs, and every edit needs a new validation")
{
	GameFolder().play([] {
		configure_staff();
		start_tool();
		log_in();
		SceneObject& currency = row("display_currency");
		const std::string cases[][3] = {{"Premium", "2.2", "3"},
		                                {"Premium", "1x0", "10"},
		                                {"Soft", "1e300", "1e+200"},
		                                {"Soft", "2,5e6", "0"},
		                                {"Soft", "12345678901234568", "12345678901234568"},
		                                {"Treat", "999999", "100000"}};
		for (const auto& [type, typed, rewritten] : cases) {
			grant(currency, type, typed);
			Player::tap(engine::Key::Return);
			Player::step();
			CHECK(text_of(*currency.find("input_value")) == rewritten);
		}
		for (const char* const name : {"Global", "Festival", "PremiumIAP"})
			CHECK(std::ranges::count(currency.in_children<UIPopupList>()->items(), name) == 0);

		write(part("input_user_id"), "playerid.1");
		tap(tool(), "on_validate_click", 0.2);
		CHECK_FALSE(is_shown("button_send")); // the message is missing
		address_to("playerid.1");
		tap(tool(), "on_validate_click", 0.2);
		CHECK(is_shown("button_send"));
		grant(currency, "Soft", "junk");
		CHECK_FALSE(is_shown("button_send"));

		tap(tool(), "on_animals_click", 0.2);
		SceneObject& animal = row("display_animals");
		const Texts& items = animal.in_children<UIPopupList>()->items();
		tap(*animal.get<WidgetCloudPatch>(), "on_search_click");
		write(*animal.find("input_search"), "le");
		CHECK(items.size() > 100);
		write(*animal.find("input_search"), "GREY wol");
		CHECK(items == Texts{"WolfGrey"});
		tap(*animal.get<WidgetCloudPatch>(), "on_search_click");
		write(*animal.find("input_value"), "2");
		CHECK(text_of(*animal.find("label_display_name")) == "Grey wolf [Level: 2]");
		tap(tool(), "on_validate_click", 0.2);
		CHECK(tool().get_body_text().ends_with("---\n\n\nWolfGrey: 2"));
		CHECK(text_of(*currency.find("label_list_type")) == "Invalid");

		tap(tool(), "on_menu_click", 0.2);
		tap(tool(), "on_reset_all_click", 0.2);
		CHECK_FALSE(animal.get<WidgetCloudPatch>()->IsAnimal());
		CHECK(text_of(part("input_user_id")) == ScreenCloudPatch::DEFAULT_USER_ID);
	});
}

TEST_CASE("support tool: a mistyped number is left out, and a patch without entries cannot be sent")
{
	GameFolder().play([] {
		configure_staff();
		start_tool();
		log_in();
		address_to("playerid.1");
		tap(tool(), "on_validate_click", 0.2);
		CHECK_FALSE(is_shown("button_send"));

		tap(tool(), "on_advanced_click", 0.2);
		SceneObject& data = row("display_advanced");
		const std::tuple<const char*, const char*, bool> CASES[] = {
		    {"int", "12,000", false},    {"int", "5000000000", false}, {"int", "-12", true},
		    {"float", "1.5 mil", false}, {"double", "1.5 mil", false}, {"double", "1e999", false},
		    {"float", "1,5", false},     {"double", "1,5", false},     {"string", "1,5", true},
		    {"double", "1.5e6", true},   {"string", "1.5 mil", true},
		};
		for (const auto& [type, value, is_entry] : CASES) {
			CAPTURE(type);
			CAPTURE(value);
			write(*data.find("input_save_key"), "Test::Key");
			grant(data, type, value);
			tap(tool(), "on_validate_click", 0.2);
			CHECK(is_shown("button_send") == is_entry);
			CHECK((tool().get_body_text().find("Test::Key") != std::string::npos) == is_entry);
		}
	});
}

TEST_CASE("support tool: the outcome says whether the patch or its receipt failed")
{
	GameFolder().play([] {
		SmtpServer mail_server;
		mail_server.use_as_mail_host();
		configure_staff();
		start_tool();
		log_in();
		address_to("playerid.1");
		grant(row("display_currency"), "Premium", "5");
		const auto check_outcome = [](const char* patch, const char* receipt) {
			send();
			CHECK(is_shown("display_failure"));
			CHECK(text_of(part("label_outcome_patch")).starts_with(patch));
			CHECK(text_of(part("label_outcome_receipt")).starts_with(receipt));
			run_for(0.2);
			tap(tool(), "on_clear_click", 0.2);
			write(part("input_message"), "Again");
		};
		check_outcome("The patch is NOT posted yet", "The receipt was mailed");
		go_online();
		wait_for_posts();
		cut_off_servers();
		check_outcome("The patch was NOT posted", "The receipt was mailed");
		restore_servers();
		mail_server.is_refusing = true;
		expect_report("ScreenCloudPatch: [send_message]");
		check_outcome("The patch was posted", "The receipt was NOT mailed");
		CHECK(ScreenCloudPatch::NumMailFailures() == 1);

		mail_server.is_refusing = false;
		const std::string path =
		    SaveStateExporter::get_save_file_path(ScreenCloudPatch::SAVE_FILE_NAME_PATCH);
		engine::delete_recursively(path);
		REQUIRE(engine::create_folders(path)); // a folder cannot be replaced by the patch file
		expect_report("Can't write");
		check_outcome("The patch was NOT posted: the patch file", "The receipt was mailed");
	});
}

TEST_CASE("support tool: the admin build opens the tool from the settings and finds Facebook friends")
{
	GameFolder().play([] {
		BuildFlags::IsAdminTool = true;
		configure_staff();
		platform::ScriptedFacebookModule::install().add_friends(3);
		run_to_habitat();
		hadrix::QVFacebookManager::login();
		ScreenManager::show<ScreenSettings>({UISource::DebugMenu});
		run_for(2);
		tap(*ScreenManager::get<ScreenSettings>(), "on_admin_click");
		run_for(1);
		log_in();
		const auto friends = hadrix::QVFacebookManager::Friends();
		choose(part("popup_list_user_id"), friends.at(1)->FullName);
		CHECK(text_of(part("input_user_id")) == friends[1]->Id);
		for (const std::string& text : {"@" + friends.at(2)->FullName, friends[2]->Id}) {
			address_to(text);
			tap(tool(), "on_validate_click", 0.2);
			CHECK(text_of(part("label_user_id")) == friends[2]->FullName);
		}
		CHECK_FALSE(HUD::is_visible());
		tap(tool(), "on_dismiss_click", 0.2);
		run_for(1);
		CHECK_FALSE(ScreenManager::is_active<ScreenCloudPatch>());
	});
}
