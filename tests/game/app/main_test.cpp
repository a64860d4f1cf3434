// Starting the game, pausing it, its sessions and quitting.
#include "game/app/main.h"

#include "engine/core/loop.h"
#include "engine/ui/root.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/exception_whitelist.h"
#include "game/app/loading_scene_logic.h"
#include "game/app/start_steps.h"
#include "platform/device_utilities/native_dialog.h"
#include "platform/leanplum/qv_leanplum_android.h"
#include "platform/recorder.h"
#include "platform/user_ids/qv_user_ids.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>
#include <stdexcept>

using namespace game;
using engine::Loop;

namespace {

struct DeviceWithoutId : platform::QVUserIDs {
	std::optional<std::string> get_advertiser_id() override { return {}; }
	bool is_ad_tracking_enabled() override { return false; }
	std::string get_vendor_id() override { return "vendor"; }
	std::string system_info_device_unique_identifier() override { return "device"; }
};

struct SilentService : platform::QVLeanplumAndroid {
	using Text = const std::string&;
	void init(Text, Text, bool, Text, Text, Text, const Parameters&,
	          std::shared_ptr<platform::QVLeanplumAndroidCallback>) override
	{}
	void set_user_id(Text) override {}
	void set_user_attributes(const engine::ValueMap&) override {}
	void advance_to_state(Text, Text, const Parameters&) override {}
	void set_pause_state(bool) override {}
	void init_variables(const engine::ValueMap&,
	                    std::shared_ptr<platform::QVLeanplumABTestAndroidCallback>) override
	{}
	void set_variable_download_network_timeout(int32_t, int32_t) override {}
	void request_new_values_from_server() override {}
	std::string get_current_variable_values() override { return "{}"; }
	void track_event(Text, double, const engine::ValueMap&) override {}
};

// Runs the game until it is playable, and returns how many seconds of game time that took.
double start_game()
{
	const double began = Loop::current().time().unscaled_now;
	run_until(&Main::IsGamePlayable);
	return Loop::current().time().unscaled_now - began;
}

} // namespace

TEST_CASE("The game becomes playable also without an advertiser id or remote values")
{
	static std::string s_events;
	const struct {
		const char* name;
		void (*prepare)();
		double from, to; // seconds
	} cases[] = {
	    {"everything answers", [] {}, 1.5, 3},
	    {"no advertiser id", [] { platform::QVUserIDs::set_instance(std::make_unique<DeviceWithoutId>()); },
	     4.5, 6},
	    {"no remote values",
	     [] { platform::QVLeanplumAndroid::set_instance(std::make_unique<SilentService>()); }, 6.5, 8},
	};
	for (const auto& c : cases) {
		CAPTURE(c.name);
		GameFolder folder;
		for (int32_t session = 1; session <= 2; ++session)
			folder.play([&] {
				c.prepare();
				Main::on_main_pause_event.add<+[] { s_events += "pause "; }>();
				Main::on_main_session_changed_event.add<+[] { s_events += "session "; }>();
				Main::on_main_midnight_updated_event.add<+[] { s_events += "midnight "; }>();
				Main::on_main_unpause_event
				    .add<+[] { s_events += Main::IsGameInitialized() ? "unpause " : "early "; }>();
				run_until([] { return Loop::current().scene_name() == "Loading"; });
				const engine::SceneObject& root = Loop::current().root();
				const auto loading = root.in_children<LoadingSceneLogic>();
				CHECK(loading->object().is_within(root.in_children<engine::UIRoot>()->object()));
				const double seconds = start_game();
				CHECK_FALSE(loading);
				CHECK(seconds > c.from);
				CHECK(seconds < c.to);
				CHECK(s_events == "pause session midnight unpause ");
				CHECK(Main::Session() == session);
				CHECK(Main::IsFirstSession() == (session == 1));
				CHECK(Main::RecyclingBin() != Main::TempObjContainer());
			});
	}
}

TEST_CASE("The game does not start before the player has accepted the privacy dialog")
{
	GameFolder folder;
	folder.play([] {
		hadrix::ABVariables::GDPR_PROMPT_ENABLED->var_value_changed_listener(true);
		hadrix::ABVariables::GDPR_DECLINE_BUTTON_ENABLED->var_value_changed_listener(true);
		platform::s_dialog_answer = false;
		const platform::Recorder calls;
		run_for(10);
		CHECK(Loop::current().scene_name() == "Loading");
		CHECK(calls.of("show_generic_dialog_activity").size() >= 5);
		platform::s_dialog_answer = true;
		start_game();
	});
}

TEST_CASE("A start step that fails is reported by name, and the next step still runs")
{
	GameFolder().play([] {
		expect_report("Candies failed while the game started: none left");
		CHECK_FALSE(run_start_step("Candies", [] { throw std::runtime_error("none left"); }));
		CHECK(run_start_step("Eggs", [] {}));
	});
}

TEST_CASE("The game is paused in the background, and a return after half an hour begins a new session")
{
	GameFolder().play([] {
		start_game();
		const auto leave_for = [](double seconds) {
			Loop::current().pause(true);
			CHECK(Main::IsPaused());
			run_for(seconds);
			CHECK(Main::IsPaused());
			Loop::current().pause(false);
			run_for(1 / 60.0);
			CHECK_FALSE(Main::IsPaused());
		};
		leave_for(1700);
		CHECK(Main::Session() == 1);
		CHECK(Main::SecondsCurrentSession() > 1700);
		leave_for(200);
		CHECK(Main::Session() == 2);
		CHECK(Main::SecondsCurrentSession() < 1);
		Main::increment_session(-5);
		CHECK(Main::Session() == 0);

		Main::quit([] { FAIL_CHECK("the quit was reported as cancelled"); });
		CHECK(Main::IsPaused());
		run_for(2 / 60.0);
		CHECK(Loop::current().is_quitting());
	});
}

TEST_CASE("Notifications follow the player's setting, unless a remote value switches them off")
{
	GameFolder().play([] {
		static std::string s_events;
		Main::on_main_notifications_changed_event
		    .add<+[](bool is_on) { s_events += is_on ? "on " : "off "; }>();
		Main::set_NotificationsOn(true);
		Main::set_NotificationsOn(false);
		Main::set_NotificationsOn(false);
		Main::set_NotificationsOn(true);
		CHECK(s_events == "off on ");
		hadrix::ABVariables::NOTIFICATIONS_LOCAL_ACTIVE->var_value_changed_listener(false);
		CHECK_FALSE(Main::NotificationsOn());
	});
}

TEST_CASE("Known harmless messages are on the exception whitelist")
{
	const struct {
		const char* message;
		bool is_harmless;
	} cases[] = {{"", false},
	             {"Prime31", false},
	             {"Destroy of a Prime31 object", true},
	             {"no active tournaments", false},
	             {"Error: No active tournaments", true}};
	for (const auto& c : cases) CHECK(ExceptionWhitelist::is_whitelisted(c.message) == c.is_harmless);
}

TEST_CASE("A leftover unpause request does not unpause a minimised game")
{
	GameFolder().play([] {
		run_to_habitat();
		engine::Loop& loop = engine::Loop::current();
		loop.pause(true);
		loop.pause(false); // requests the unpause
		loop.pause(true);
		Player::step();
		CHECK(game::Main::IsPaused());
		loop.pause(false);
		Player::step();
		CHECK_FALSE(game::Main::IsPaused());
	});
}
