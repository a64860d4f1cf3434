// Restoring a save from the cloud, with the dormant popups and a scripted Facebook login.
#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/cloud/ui/popup_cloud_save_confirmation.h"
#include "game/cloud/ui/popup_cloud_save_restore.h"
#include "game/cloud/ui/popup_cloud_save_restore_complete.h"
#include "game/cloud/ui/popup_cloud_save_restore_confirmation.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"
#include "game/save/save_system.h"
#include "game/social/ui/popup_facebook_connecting.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "platform/facebook/scripted_facebook_module.h"
#include "tests/game/cloud/cloud_fixture.h"
#include "tests/game/events/tournament_fixture.h"
#include "tests/support/servers.h"
#include "tests/support/touch.h"

using namespace game;

static constexpr const char* MARK = "Test::Mark";

static SaveData cloud_copy()
{
	SaveData copy;
	copy.doubles = {{"Main::PlayTimeSeconds", 5000},
	                {Statistics::get_save_key_currency_acquired(CurrencyType::Soft), 2.5e6}};
	copy.ints = {{PlayerManager::SAVE_KEY_LEVEL, 9}, {MARK, 2}};
	return copy;
}

// Starts a connected game whose own save on disk has the mark 1.
static void start_with_popups()
{
	platform::ScriptedFacebookModule::install();
	go_online();
	run_to_habitat();
	run_for(1);
	UITemplateManager::register_dormant<PopupCloudSaveConfirmation>();
	UITemplateManager::register_dormant<PopupCloudSaveRestore>();
	UITemplateManager::register_dormant<PopupCloudSaveRestoreComplete>();
	UITemplateManager::register_dormant<PopupCloudSaveRestoreConfirmation>();
	SaveSystem::set_int(MARK, 1);
	SaveSystem::set_int("Test::OnlyOnDevice", 1);
	Main::save();
	SaveSystem::finish_writing();
}

static void log_in()
{
	hadrix::QVFacebookManager::login();
	run_for(2);
}

static PopupCloudSaveRestore& offer_copy()
{
	put_in_cloud(CloudSaveHandler::SAVE_TYPE, cloud_copy());
	UITemplateManager::register_dormant<PopupFacebookConnecting>();
	PopupManager::show<PopupFacebookConnecting>({UISource::ScreenSettingsButtonFacebook});
	return *wait_for<PopupCloudSaveRestore>();
}

TEST_CASE("cloud save: the player restores the cloud's copy and can then only quit")
{
	GameFolder folder;
	folder.play([] {
		start_with_popups();
		PopupCloudSaveRestore& popup = offer_copy();
		CHECK(mentions(popup, "2.5 mil"));
		CHECK(mentions(popup, engine::Date::now().text("MM/dd/yyyy")));
		tap(popup, "on_cloud_click"); // locked for the first three seconds
		CHECK_FALSE(PopupManager::is_active<PopupCloudSaveRestoreConfirmation>());
		run_for(3);
		tap(popup, "on_cloud_click");
		auto& confirmation = *wait_for<PopupCloudSaveRestoreConfirmation>();
		CHECK(mentions(confirmation, "in the cloud, with $2.5 mil"));
		run_for(3);
		tap(confirmation, "on_confirm_click");
		auto& complete = *wait_for<PopupCloudSaveRestoreComplete>();
		Player::tap(engine::Key::Escape);
		run_for(0.5);
		tap(complete, "on_quit_click");
		CHECK(engine::Loop::current().is_quitting());
	});
	folder.play([] {
		run_to_habitat();
		CHECK(PlayerManager::Level() == 9);
		CHECK(SaveSystem::get_int(MARK) == 2);
		CHECK(SaveSystem::get_int("Test::OnlyOnDevice") == 0);
	});
}

TEST_CASE("cloud save: the back key leads to keeping the device's save")
{
	GameFolder().play([] {
		start_with_popups();
		offer_copy();
		run_for(3);
		Player::tap(engine::Key::Escape);
		auto& confirmation = *wait_for<PopupCloudSaveRestoreConfirmation>();
		CHECK(mentions(confirmation, "You keep the game on this device"));
		run_for(3);
		tap(confirmation, "on_confirm_click", 1);
		CHECK_FALSE(CloudSaveHandler::IsPendingData());
		CloudSaveHandler::load();
		CHECK(SaveSystem::get_int(MARK) == 1);

		PopupManager::show<PopupCloudSaveRestoreConfirmation>({CloudRestoreType::RestoreDevice});
		CHECK(PopupManager::stack().empty());
		PopupManager::show<PopupCloudSaveConfirmation>({UISource::ScreenSettingsButtonCloudSave});
		auto& save = *wait_for<PopupCloudSaveConfirmation>();
		run_for(3);
		SaveSystem::set_int(MARK, 3);
		tap(save, "on_confirm_click", 1);
		SaveSystem::finish_writing();
		CHECK(SaveStateExporter::load_from_file(SaveSystem::SAVE_FILE_NAME_DEFAULT)->ints.at(MARK) == 3);
	});
}

TEST_CASE("cloud save: a crash before the restored save is written keeps the old one")
{
	GameFolder folder;
	folder.play_and_kill([] {
		start_with_popups();
		REQUIRE(CloudSaveHandler::parse_data(payload_of(cloud_copy())));
		SaveSystem::set_IsLoadSuccessful(false); // no save is written
		CloudSaveHandler::load();
		CHECK(SaveSystem::get_int(MARK) == 2);
	});
	folder.play([] { CHECK(SaveSystem::get_int(MARK) == 1); });
}

TEST_CASE("cloud save: the manual popup reports a missing, unreachable or too new copy")
{
	enum Case { Missing, Unreachable, TooNew };
	for (const Case fault : {Missing, Unreachable, TooNew})
		GameFolder().play([fault] {
			CAPTURE(fault);
			start_with_popups();
			SaveData copy = cloud_copy();
			copy.floats["Main::Version"] = 99;
			if (fault == TooNew) put_in_cloud(CloudSaveHandler::SAVE_TYPE, copy);
			if (fault == Unreachable) cut_off_servers();
			PopupManager::show<PopupCloudSaveRestore>({UISource::ScreenSettingsButtonCloudLoad});
			wait_for<PopupCloudSaveRestore>();
			log_in();
			CHECK(mentions(
			    *wait_for<PopupGenericMessage>(),
			    engine::Texts::get(fault == TooNew ? "ERROR_CLOUD_SAVE_STATE" : "ERROR_CLOUD_SAVE_HEADER")));
			CHECK(CloudSaveHandler::IsAutoPostSafe == (fault == Missing));
			CHECK(CloudSaveHandler::IsAppVersionCurrent() == (fault != TooNew));
			CloudSaveHandler::load();
			CHECK(SaveSystem::get_int(MARK) == 1);
		});
}

TEST_CASE("cloud save: automatic posts stop if the cloud's copy is ahead of the device in any value")
{
	GameFolder().play([] {
		run_to_habitat();
		SaveData equal;
		equal.ints = {{"AnimalManager::NumHexValues", AnimalManager::NumAnimals()},
		              {PlayerManager::SAVE_KEY_LEVEL, PlayerManager::Level()}};
		for (const CurrencyType type : {CurrencyType::Soft, CurrencyType::XP})
			equal.doubles[Statistics::get_save_key_currency_acquired(type)] =
			    Statistics::get_num_acquired(type);
		CHECK_FALSE(CloudSaveHandler::parse_data(payload_of(equal))); // The save has no play time.
		CHECK_FALSE(CloudSaveHandler::IsPendingData());
		equal.doubles["Main::PlayTimeSeconds"] = Main::SecondsInGame();

		const auto is_active = [&] {
			REQUIRE(CloudSaveHandler::parse_data(payload_of(equal)));
			return CloudSaveHandler::IsAutoPostActive();
		};
		CHECK_FALSE(is_active());
		CloudSaveHandler::IsAutoPostSafe = true;
		CHECK(is_active());
		const auto raise_each = [&](auto& table) {
			for (auto& entry : table) {
				INFO(entry.first);
				const auto original = std::exchange(entry.second, entry.second + 1);
				CHECK_FALSE(is_active());
				entry.second = original;
			}
		};
		raise_each(equal.ints);
		raise_each(equal.doubles);
	});
}

TEST_CASE("cloud save: during a tournament, only a copy of that tournament is offered")
{
	tournament::play_active([] {
		tournament::enroll();
		SaveData copy = cloud_copy();
		CHECK_FALSE(CloudSaveHandler::parse_data(payload_of(copy)));
		CHECK(CloudSaveHandler::IsPendingData()); // it can still be restored by hand
		copy.strings["TournamentManager::ID"] = TournamentManager::TournamentID();
		CHECK(CloudSaveHandler::parse_data(payload_of(copy)));
	});
}
