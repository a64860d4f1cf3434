// When the player's progress is written to the disk.
#include "engine/core/loop.h"
#include "engine/core/random.h"
#include "engine/input/real_time.h"
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "framework/services/session/session_manager.h"
#include "game/app/main.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/save/save_state_exporter.h"
#include "game/save/save_system.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/popups/popup_generic_message.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/support/touch.h"

#include <cstdlib>
#include <doctest/doctest.h>

using namespace game;

namespace {

struct TutorialTest_00 : TutorialBase {
	COMPONENT(TutorialTest_00, TutorialBase)
};
struct TutorialTest_01 : TutorialBase {
	COMPONENT(TutorialTest_01, TutorialBase)
};

constexpr const char* KEY = "Test::Value";

void start_and_save()
{
	run_until([] { return Main::IsGamePlayable(); });
	Main::save();
}

int32_t value_on_disk()
{
	SaveSystem::finish_writing();
	const auto saved = SaveStateExporter::load_from_file(SaveSystem::SAVE_FILE_NAME_DEFAULT);
	const auto found = saved ? saved->ints.find(KEY) : decltype(saved->ints.end())();
	return saved && found != saved->ints.end() ? found->second : 0;
}

} // namespace

TEST_CASE("A change is saved within a minute, a gain of gems at once, and everything on pause and quit")
{
	GameFolder folder;
	folder.play([] {
		start_and_save();
		run_for(10);
		SaveSystem::set_int(KEY, 1);
		run_for(49);
		CHECK(value_on_disk() == 0);
		run_for(1.6);
		CHECK(value_on_disk() == 1);

		SaveSystem::set_int(KEY, 2);
		CurrencyManager::add_amount(CurrencyType::Premium, 1, CurrencySource::CloudSaveResolution);
		CHECK_FALSE(Main::IsWaitingForSave());
		CurrencyManager::add_amount(CurrencyType::Premium, 1, CurrencySource::Quest);
		CHECK(Main::IsWaitingForSave());
		run_for(0.6);
		CHECK(value_on_disk() == 2);
		CHECK_FALSE(Main::IsWaitingForSave());

		SaveSystem::set_int(KEY, 3);
		engine::Loop::current().pause(true);
		CHECK(value_on_disk() == 3);
		SaveSystem::set_int(KEY, 4);
		run_for(100); // nothing is saved in the background
		CHECK(value_on_disk() == 3);
	});
	folder.play([] { CHECK(SaveSystem::get_int(KEY) == 4); });
}

TEST_CASE("A save that is loaded from the cloud replaces the one on the disk")
{
	GameFolder folder;
	folder.play([] {
		start_and_save();
		SaveData data;
		data.ints[KEY] = 7;
		data.doubles["Main::PlayTimeSeconds"] = 5000;
		CloudSaveHandler::on_cloud_save_load_begin_event();
		CHECK(Main::IsPaused());
		CHECK(SaveSystem::load_game_state("", SaveStateExporter::build_serialized_bytes(data).value()));
		CloudSaveHandler::on_cloud_save_load_complete_event();
		CHECK(Main::SecondsInGame() >= 5000);
		CHECK(value_on_disk() == 7);
		engine::Loop::current().pause(true);
		engine::Loop::current().pause(false);
		run_for(0.1);
		CHECK(Main::IsPaused()); // until the next start
	});
	folder.play([] { CHECK(SaveSystem::get_int(KEY) == 7); });
}

TEST_CASE("Nothing is saved in the middle of a tutorial chain, not even when the game closes")
{
	GameFolder folder;
	folder.play([] {
		start_and_save();
		engine::SceneObject& object = engine::Loop::current().root().add_child("steps");
		SaveSystem::set_int(KEY, 1);
		TutorialManager::s_current_tutorial = &object.add<TutorialTest_00>();
		Main::save();
		CHECK(value_on_disk() == 1);
		SaveSystem::set_int(KEY, 2);
		TutorialManager::s_current_tutorial = &object.add<TutorialTest_01>();
		Main::accelerate_auto_save();
		run_for(70);
	});
	folder.play([] { CHECK(SaveSystem::get_int(KEY) == 1); });
}

TEST_CASE("After a kill at any moment, the game starts with a save that is at most a minute old")
{
	const char* const wanted = std::getenv("TALLOWICK_KILLS"); // for a long run by hand
	const int kills = wanted ? std::atoi(wanted) : 40;
	engine::Random random(7);
	GameFolder folder;
	for (int i = 0; i < kills; ++i) {
		CAPTURE(i);
		const int32_t seconds = random.range(1, 150);
		const float last_second = random.fraction();
		folder.play_and_kill([=] {
			run_until([] { return Main::IsGamePlayable(); });
			const std::string path = engine::data_folder() + "/played";
			const int32_t played = std::atoi(engine::read_file(path).value_or("0").c_str());
			const int32_t saved = SaveSystem::get_int(KEY);
			CHECK(saved >= played - 62);
			CHECK(saved <= played);
			for (int32_t second = 1; second <= seconds; ++second) {
				SaveSystem::set_int(KEY, saved + second);
				run_for(second < seconds ? 1 : last_second);
			}
			CHECK(engine::replace_file(path, std::to_string(saved + seconds)));
		});
	}
}

TEST_CASE("A player is told once that saving fails, in a free moment, and again only after it has worked")
{
	GameFolder().play([] {
		expect_report("Can't write");
		const auto is_told = [] { return PopupManager::is_active<PopupGenericMessage>(); };
		const auto save = [](int32_t value) {
			SaveSystem::set_int(KEY, value);
			Main::save();
		};
		// A folder in the place of the file that is written first.
		const std::string obstacle =
		    SaveStateExporter::get_save_file_path(SaveSystem::SAVE_FILE_NAME_DEFAULT) + ".new";
		run_to_habitat();
		for (int32_t round = 0; round < 2; ++round) {
			auto* const popup = open<PopupQuitGame>();
			REQUIRE(engine::create_folders(obstacle));
			save(round);
			run_for(3);
			CHECK_FALSE(is_told());
			popup->dismiss(UISource::DebugMenu);
			auto* const message = wait_for<PopupGenericMessage>();
			CHECK(mentions(message, SaveStateExporter::get_save_directory()));
			tap(message, "on_dismiss_click", 1);
			run_for(130);
			CHECK_FALSE(is_told());
			REQUIRE(engine::delete_recursively(obstacle));
			run_for(61);
			CHECK(value_on_disk() == round);
		}
	});
}

TEST_CASE("Changed preferences and the play time are written to the disk within a minute")
{
	GameFolder folder;
	folder.play_and_kill([] {
		start_and_save();
		engine::Preferences::set_int(KEY, 7);
		run_for(61);
	});
	folder.play([] {
		CHECK(engine::Preferences::get_int(KEY) == 7);
		run_until(&Main::IsGamePlayable);
		CHECK(hadrix::SessionManager::TotalSecondsInGame() > 60);
	});
}

TEST_CASE("Time in which the device sleeps or the window is minimised is not play time")
{
	static constexpr double NIGHT = 8 * 3600;
	for (const bool is_minimised : {false, true}) {
		GameFolder folder;
		folder.play([=] {
			start_and_save();
			engine::Loop& loop = engine::Loop::current();
			const engine::FrameTime before = loop.time();
			const int32_t session = Main::Session();
			const double played = Main::SecondsInGame(), evening = Main::CurrentTime();
			loop.pause(is_minimised);
			engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(NIGHT));
			engine::RealTime::advance(NIGHT);
			CHECK(loop.time().frame == before.frame + !is_minimised);
			CHECK(loop.time().unscaled_now == doctest::Approx(before.unscaled_now + NIGHT));
			const auto saved = SaveStateExporter::load_from_file(SaveSystem::SAVE_FILE_NAME_DEFAULT);
			CHECK(saved.value().doubles.at("BoardManager::TimePaused") == evening);
			loop.pause(false);
			run_for(0.1);
			CHECK_FALSE(Main::IsPaused());
			CHECK(Main::Session() == session + 1);
			CHECK(Main::SecondsInGame() < played + 1);
		});
	}
}
