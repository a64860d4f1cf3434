// Signing in to and out of the game platform in the settings, and the leaderboard's score.
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"
#include "game/hud/screens/screen_settings.h"
#include "game/social/game_social_manager.h"
#include "game/social/leaderboard_manager.h"
#include "game/social/ui/popup_game_social.h"
#include "tests/framework/social/social_fixture.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/support/touch.h"

using namespace hud_test;

// The settings have no button for it on a desktop.
static void sign_in_or_out()
{
	// What this does depends on the current state: a signed-in player gets the popup, and a
	// signed-out one is signed in straight away without it.
	ScreenManager::get<ScreenSettings>()->on_game_social_click();
	run_for(1);
}

// Works only while the player is signed in, as no popup opens otherwise and the REQUIRE ends the
// test.
static PopupGameSocial* open_from_settings()
{
	sign_in_or_out();
	PopupGameSocial* const popup = PopupManager::get<PopupGameSocial>();
	REQUIRE(popup);
	return popup;
}

static void open_settings_online()
{
	go_online();
	wait_for_map();
	ScreenManager::show<ScreenSettings>({UISource::DebugMenu});
	run_for(1);
}

TEST_CASE("game social: the player signs out and in again in the settings, and every start signs in")
{
	GameFolder folder;
	folder.play([] {
		open_settings_online();
		CHECK(GameSocialManager::IsLoggedIn());
		PopupGameSocial* const popup = open_from_settings();
		tap(popup, "on_decline_click", 1);
		CHECK(popup->DismissSource() == UISource::PopupGameSocialButtonDecline);
		CHECK(GameSocialManager::IsLoggedIn());

		tap(open_from_settings(), "on_confirm_click", 1);
		// The pointer comes from the first opening but shows the result of the second, so both
		// openings use the same popup object.
		CHECK(popup->DismissSource() == UISource::PopupGameSocialButtonSignOut);
		CHECK_FALSE(GameSocialManager::IsLoggedIn());

		sign_in_or_out();
		CHECK((GameSocialManager::IsLoggedIn() && PopupManager::stack().empty()));
		// The session ends signed out on purpose. The login found in the next session must then
		// come from the start itself.
		tap(open_from_settings(), "on_confirm_click", 1);
	});
	folder.play([] {
		wait_for_map();
		CHECK(GameSocialManager::IsLoggedIn());
	});
}

TEST_CASE("game social: a sign-out inside the platform's screen closes the popup; a refusal is shown")
{
	GameFolder().play([] {
		// Installed before the game comes up, because the start already signs in through it.
		ScriptedPlayGames& client = ScriptedPlayGames::install();
		open_settings_online();
		PopupGameSocial* const popup = open_from_settings();
		client.signs_out_in_achievements = true;
		// Opening the leaderboards leaves the player signed in, so the popup must stay. Only the
		// achievements screen is scripted to sign out.
		popup->on_leaderboards_click();
		run_for(0.5);
		CHECK(PopupManager::get_active() == popup);
		popup->on_achievements_click();
		run_for(0.5);
		CHECK(popup->DismissSource() == UISource::PopupGameSocialLoginComplete);

		client.accepts = false;
		// The player is signed out by now, so this is an attempt to sign in, which the client
		// refuses.
		sign_in_or_out();
		REQUIRE(PopupManager::get_active());
		CHECK(PopupManager::get_active()->ClassName() == "PopupGenericMessage");
	});
}

TEST_CASE("game social: the leaderboard's score follows acquired animals only after setup")
{
	play_at_habitat([] {
		// Posts first, because the map holds the scores as they were last posted.
		const auto score = [] {
			LeaderboardManager::post_scores();
			return LeaderboardManager::Scores().at("Lifetime Animals Acquired");
		};
		economy_test::adopt(AnimalType::Bastet);
		CHECK(score() == 0);
		LeaderboardManager::setup();
		economy_test::adopt(AnimalType::Tiger);
		CHECK(score() == Statistics::get_num_animals_acquired());
		// Two animals were adopted, one of them before the setup. The score must include that one
		// too, not only those acquired since.
		CHECK(score() >= 2);
	});
}
