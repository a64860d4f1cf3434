#include "engine/content/texts.h"
#include "engine/core/developer_build.h"
#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/system/disk_queue.h"
#include "engine/system/files.h"
#include "engine/ui/touch/text_input.h"
#include "framework/accounts/user_ids.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/hud/screens/screen_menu.h"
#include "game/hud/screens/screen_settings.h"
#include "game/qa/screen_user_feedback.h"
#include "game/save/save_state_exporter.h"
#include "game/save/save_system.h"
#include "platform/device_utilities/web_pages.h"
#include "platform/mail_outbox/mail_outbox.h"
#include "tests/game/cloud/cloud_fixture.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/film.h"
#include "tests/support/smtp_server.h"
#include "tests/support/touch.h"

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <thread>

using namespace hud_test;
using hadrix::FileLogger;
using platform::MailOutbox;

namespace {

bool contains(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

ScreenUserFeedback* screen() { return ScreenManager::get<ScreenUserFeedback>(); }

bool screen_says(const std::string& key) { return contains(texts_of(screen()), engine::Texts::get(key)); }

void open_feedback()
{
	go_online();
	wait_for_map();
	tap(HUD::Bottom(), "on_menu_click", 1);
	tap(ScreenManager::get<ScreenMenu>(), "on_settings_click", 1);
	tap(ScreenManager::get<ScreenSettings>(), "on_feedback_click", 1);
	REQUIRE(ScreenManager::is_active<ScreenUserFeedback>());
}

void write(const char* field, const std::string& text)
{
	engine::SceneObject* const input = screen()->object().find(field);
	REQUIRE(input);
	input->get<engine::UIInput>()->set_text({});
	Player::click(*input);
	Player::type(text);
}

void send(const std::string& address, const std::string& message)
{
	write("input_address", address);
	write("input_message", message);
	tap(screen(), "on_send_click", 1);
	if (const char* const path = std::getenv("TALLOWICK_FILM")) Film(path).shoot("feedback " + address);
}

// Runs frames while another thread works, which takes real time.
void run_slowly_until(const std::function<bool()>& is_done)
{
	run_until([&] {
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
		return is_done();
	});
}

} // namespace

TEST_CASE("feedback: a mail arrives with the save and the reports, and is still counted after a crash")
{
	GameFolder folder;
	folder.play_and_kill([] {
		const SmtpServer server;
		server.use_as_mail_host();
		wait_for_map();
		FileLogger::log("an older call", "Hadrix.Network");
		FileLogger::rotate_log("Hadrix.Network");
		FileLogger::log("a newer call", "Hadrix.Network");
		SaveSystem::set_int("Test::Unsaved", 42);
		open_feedback();
		send(" ada@example.org ", "The {0} tiger ate my candy");
		CHECK(screen_says("PHRASE_FEEDBACK_SENT"));

		REQUIRE(server.mails().size() == 1);
		ReceivedMail mail = server.mails()[0];
		const std::string player_id = hadrix::UserIDs::get_user_id(hadrix::UserIDType::PlayerID);
		CHECK(mail.recipients == std::vector<std::string>{"support@tallowick.example"});
		CHECK(mail.headers["Reply-To"] == "ada@example.org");
		CHECK(mail.headers["Subject"] == "Tallowick::Feedback || " + player_id);
		CHECK(mail.body.starts_with("The {0} tiger ate my candy\n"));
		CHECK(contains(mail.body, "App Version: 2."));
		CHECK(contains(mail.body, "App Revision: "));
		CHECK(contains(mail.attachments["GameInfo.txt"], player_id));
		CHECK(contains(mail.attachments["GameInfo.txt"], "Free Space: "));
		CHECK(contains(mail.attachments["StatusReport.txt"], player_id));
		CHECK(contains(mail.attachments["Variables.json"], "\"Feedback.FailLimit\""));
		CHECK(contains(mail.attachments["Hadrix.Network.txt"], "a newer call"));
		CHECK(contains(mail.attachments["Hadrix.NetworkPrev.txt"], "an older call"));
		const auto save = SaveStateExporter::load_from_data(
		    mail.attachments.at("QuibShare.sav").substr(SaveStateExporter::FILE_HEADER_SIZE));
		REQUIRE(save);
		CHECK(save->ints.at("Test::Unsaved") == 42);
		CHECK(engine::list_folder(MailOutbox::folder()).empty());

		tap(screen(), "on_dismiss_click", 1);
		CHECK(ScreenManager::is_active<ScreenSettings>());
		SaveSystem::finish_writing();
	});
	folder.play([] {
		wait_for_map();
		CHECK(SaveSystem::get_int("ScreenSendFeedback::NumEmailSent") == 1);
		CHECK(ScreenUserFeedback::NumEmailSent() == 1);
	});
}

TEST_CASE("feedback: without a mail host, a complete form goes to the outbox and the screen says where")
{
	GameFolder().play([] {
		open_feedback();
		for (const char* const address : {"", "ada", "name@example.com", "a@example.org,b@example.org"}) {
			CAPTURE(address);
			send(address, "Hello");
			CHECK(screen_says("ERROR_FEEDBACK_ADDRESS"));
		}
		send("ada@example.org", "  ");
		CHECK(screen_says("ERROR_FEEDBACK_EMPTY"));
		CHECK(UserFeedback::IsAvailable()); // mistakes in the form are no failures
		CHECK(engine::list_folder(MailOutbox::folder()).empty());

		send("bea@example.org", "Hello");
		const auto files = engine::list_folder(MailOutbox::folder());
		REQUIRE(files.size() == 1);
		const std::string path = MailOutbox::folder() + "/" + files[0].name;
		CHECK(contains(texts_of(screen()), path));
		CHECK(ReceivedMail(engine::read_file(path).value()).body.starts_with("Hello\n"));
		CHECK(ScreenUserFeedback::NumEmailSent() == 1);
	});
}

TEST_CASE("feedback: the example of an address is in the player's language, and is no address")
{
	GameFolder().play([] {
		open_feedback();
		UIManager::set_Language("French");
		run_for(1.5);
		CHECK(contains(texts_of(screen()), "nom@example.com"));
		send("nom@example.com", "Bonjour");
		CHECK(screen_says("ERROR_FEEDBACK_ADDRESS"));
	});
}

TEST_CASE("feedback: closing the screen fetches a save patch from support only after a mail was sent")
{
	GameFolder().play([] {
		open_feedback();
		SaveData patch;
		patch.strings[CloudPatchHandler::SAVE_KEY_MESSAGE_TO_USER] = "Sorry!";
		patch.doubles["Premium"] = 5;
		put_in_cloud(CloudPatchHandler::SAVE_TYPE, patch);
		tap(screen(), "on_dismiss_click", 1);
		CHECK_FALSE(CloudPatchHandler::IsCloudDataAvailable());

		tap(ScreenManager::get<ScreenSettings>(), "on_feedback_click", 1);
		send("ada@example.org", "My gems are gone");
		tap(screen(), "on_dismiss_click", 1);
		CHECK(CloudPatchHandler::IsCloudDataAvailable());
	});
}

TEST_CASE("feedback: a failure keeps the text, and after three the settings open the mail program instead")
{
	GameFolder().play([] {
		SmtpServer server;
		server.use_as_mail_host();
		server.is_refusing = true;
		open_feedback();
		send("cleo@example.org", "Please keep this");
		for (int failures = 1; failures < 3; ++failures) {
			CHECK(UserFeedback::IsAvailable());
			tap(screen(), "on_dismiss_click", 1);
			tap(ScreenManager::get<ScreenSettings>(), "on_feedback_click", 1);
			tap(screen(), "on_send_click", 1);
			CHECK(screen_says("ERROR_FEEDBACK_FAILED"));
			CHECK(contains(texts_of(screen()), "Please keep this"));
		}
		CHECK(ScreenUserFeedback::NumEmailSent() == 0);
		tap(screen(), "on_dismiss_click", 1);
		tap(ScreenManager::get<ScreenSettings>(), "on_feedback_click", 1);
		CHECK(ScreenManager::is_active<ScreenSettings>());
		CHECK(platform::s_last_web_page == ScreenSettings::FEEDBACK_EMAIL);
	});
}

TEST_CASE("feedback: the game goes on while a slow server has the mail, which is sent and counted once")
{
	GameFolder().play([] {
		SmtpServer server;
		server.use_as_mail_host();
		server.is_stalling = true;
		open_feedback();
		engine::set_lockstep(false);
		send("dora@example.org", "Hello");
		CHECK(screen_says("LABEL_FEEDBACK_SENDING"));
		screen()->on_send_click();
		tap(screen(), "on_dismiss_click", 1);
		CHECK(ScreenManager::is_active<ScreenSettings>());

		server.is_stalling = false;
		run_slowly_until([] { return ScreenUserFeedback::NumEmailSent() > 0; });
		tap(ScreenManager::get<ScreenSettings>(), "on_feedback_click", 1);
		CHECK(screen_says("LABEL_FEEDBACK_SEND"));
		CHECK_FALSE(contains(texts_of(screen()), "Hello"));
		CHECK(server.mails().size() == 1);
	});
}

TEST_CASE("feedback: no frame waits for a slow disk, but the mail is sent only with its files written")
{
	GameFolder().play([] {
		open_feedback();
		tap(screen(), "on_dismiss_click", 1);
		SaveStateExporter::delete_save_file("QuibShare");
		engine::set_lockstep(false);
		static std::atomic<bool> s_is_stalling = true;
		engine::DiskQueue::add([] { s_is_stalling.wait(true); });
		tap(ScreenManager::get<ScreenSettings>(), "on_feedback_click", 1);
		send("finn@example.org", "Hello");
		Main::accelerate_auto_save(); // also writes the preferences, which the screens' analytics changed
		run_for(1);
		CHECK_FALSE(SaveStateExporter::is_file_on_disk("QuibShare"));
		CHECK(screen_says("LABEL_FEEDBACK_SENDING"));

		s_is_stalling = false;
		s_is_stalling.notify_all();
		run_slowly_until([] { return ScreenUserFeedback::NumEmailSent() > 0; });
		const std::string name = engine::list_folder(MailOutbox::folder()).at(0).name;
		const ReceivedMail mail(engine::read_file(MailOutbox::folder() + "/" + name).value());
		CHECK(mail.attachments.contains("QuibShare.sav"));
		CHECK(mail.attachments.contains("ABVariablesDashboard.txt"));
	});
}

TEST_CASE("feedback: a failure that arrives after the screen was closed is shown once, on the next visit")
{
	GameFolder().play([] {
		SmtpServer server;
		server.use_as_mail_host();
		server.is_stalling = server.is_refusing = true;
		hadrix::ABVariables::FEEDBACK_FAIL_LIMIT->var_value_changed_listener(1);
		open_feedback();
		engine::set_lockstep(false);
		send("gus@example.org", "Hello");
		tap(screen(), "on_dismiss_click", 1);
		server.is_stalling = false;
		run_slowly_until([] { return !UserFeedback::IsAvailable(); });
		hadrix::ABVariables::FEEDBACK_FAIL_LIMIT->var_value_changed_listener(3);
		for (const bool is_shown : {true, false}) {
			tap(ScreenManager::get<ScreenSettings>(), "on_feedback_click", 1);
			CHECK(screen_says("ERROR_FEEDBACK_FAILED") == is_shown);
			tap(screen(), "on_dismiss_click", 1);
		}
	});
}

TEST_CASE("feedback: the mail account appears in no log, report, mail or file, even in a debug build")
{
	static std::string s_shown;
	const auto check_is_clean = [](const std::string& text) {
		for (const char* const secret : {SmtpServer::USER, SmtpServer::PASSWORD})
			CHECK_FALSE(contains(text, secret));
	};
	GameFolder folder;
	folder.play([&] {
		engine::set_developer_build(true);
		engine::on_log_event()
		    .add<+[](const std::string& text, const std::string&, engine::LogKind) { s_shown += text; }>();
		SmtpServer server;
		server.use_as_mail_host();
		server.is_refusing = true;
		open_feedback();
		screen()->object().find("input_address")->get<engine::UIInput>()->set_text("eve@example.org");
		screen()->object().find("input_message")->get<engine::UIInput>()->set_text("Hello");
		screen()->on_send_click();
		run_for(0.1);
		CHECK(contains(s_shown, "The feedback mail was not sent"));
		screen()->on_dismiss_click();
		run_for(1);

		server.is_refusing = false;
		ScreenManager::get<ScreenSettings>()->on_feedback_click(); // the new reports include the failure
		run_for(1);
		screen()->on_send_click();
		const ReceivedMail mail = server.mails().at(0);
		for (const auto& [name, content] : mail.attachments) s_shown += content;
		check_is_clean(s_shown + mail.body + texts_of(screen()));
	});
	for (const auto& file : std::filesystem::recursive_directory_iterator(folder.path())) {
		CAPTURE(file.path());
		check_is_clean(engine::read_file(file.path()).value_or(""));
	}
}
