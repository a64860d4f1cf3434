// The social manager and its two adapters.
#include "engine/core/loop.h"
#include "engine/system/preferences.h"
#include "framework/accounts/user_ids.h"
#include "framework/social/adapters/game_center_account_adapter.h"
#include "framework/social/adapters/google_play_services.h"
#include "framework/social/adapters/qv_game_center_manager.h"
#include "framework/social/adapters/qv_google_play_games_friend.h"
#include "framework/social/adapters/qv_google_play_games_manager.h"
#include "framework/social/social_manager.h"
#include "tests/framework/social/social_fixture.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

using namespace hadrix;
using Code = ServerErrorCode;

namespace {

std::string s_events;

std::string take_events() { return std::exchange(s_events, ""); }

template<char Kind> void note_result(const std::string& id, Code code, const std::string& message)
{
	s_events += Kind + id + " " + std::to_string(int(code)) + " " + message + ";";
}
void note_resolved() { s_events += "resolved;"; }
void note_renewed() { s_events += "renewed;"; }

// A login is noted as "+id code message;", a logout with "-".
SocialManager& start_listening()
{
	SocialManager::on_login_event.add<&note_result<'+'>>();
	SocialManager::on_logout_event.add<&note_result<'-'>>();
	SocialManager::on_all_logins_resolved_event.add<&note_resolved>();
	SocialManager::on_sessions_renewed_event.add<&note_renewed>();
	run_until([] { return SocialManager::Instance().IsInitialized(); });
	return SocialManager::Instance();
}

int32_t auto_sign_in()
{
	return engine::Preferences::get_int(QVGooglePlayGamesManager::AUTO_SIGN_IN_AVAILABLE_SAVE_KEY, -1);
}

} // namespace

TEST_CASE("social manager: logins and renewals resolve once, after the last adapter")
{
	GameFolder().play([] {
		const auto adapters = ScriptedAdapter::install({"A", "B"});
		SocialManager& manager = start_listening();
		adapters[0]->finish_login(Code::ClientSocialLoginFailed);
		run_for(0.1);
		CHECK(take_events() == "+A 60101 ;");
		CHECK_FALSE(manager.IsStarted());
		adapters[1]->finish_login(Code::None);
		run_for(0.1);
		CHECK(take_events() == "+B 0 ;resolved;");
		CHECK((manager.IsStarted() && manager.is_logged_in("B") && !manager.is_logged_in("A")));

		manager.renew_all_session_tokens();
		CHECK(take_events() == "renewed;");
		adapters[1]->renews_at_once = false;
		manager.renew_all_session_tokens();
		CHECK(take_events() == "");
		adapters[1]->finish_renewal();
		CHECK(take_events() == "renewed;");

		manager.login("B");
		manager.login("b");
		manager.logout("A");
		CHECK(take_events() == "+B 60012 Social already logged in.;+b 60005 Social adapter missing.;"
		                       "-A 60012 Social already logged out.;");
		manager.set_IsEnabled(false);
		manager.login("A");
		manager.logout_all();
		manager.login_all();
		CHECK(take_events() == "+A 61007 SocialManager is disabled.;resolved;");
		manager.set_IsEnabled(true);
		manager.logout_all();
		CHECK(take_events() == "-B 0 ;");
	});
	GameFolder().play([] {
		ScriptedAdapter::install({});
		SocialManager& manager = start_listening();
		CHECK(take_events() == "resolved;");
		manager.renew_all_session_tokens();
		CHECK(take_events() == "renewed;");
	});
}

TEST_CASE("social adapters: sign-in, auth codes and sign-out of the game platform are reported")
{
	GameFolder().play([] {
		ScriptedPlayGames& client = ScriptedPlayGames::install();
		client.accepts = false;
		SocialManager& manager = start_listening();
		SocialAdapterBase& adapter = *manager.get_adapter("GooglePlayGames");
		const auto settle = [] { return run_for(0.2), take_events(); };
		CHECK(settle() == "+GooglePlayGames 60101 GooglePlayGames login failed;resolved;");
		CHECK((auto_sign_in() == 0 && adapter.form_social_account_info_dict().empty()));

		QVGooglePlayGamesManager::Instance().login(/*is_silent=*/true);
		settle();
		CHECK(client.attempts == "interactive silent interactive ");

		client.accepts = true;
		client.gives_codes = false;
		manager.login("GooglePlayGames");
		CHECK(settle() == "+GooglePlayGames 60005 Invalid Auth Code;resolved;");
		CHECK((adapter.SessionToken() == "Invalid" && auto_sign_in() == 1));

		client.gives_codes = true;
		manager.login_all(); // signed in already, so only a code is fetched
		CHECK(settle() == "+GooglePlayGames 0 ;resolved;");
		CHECK(adapter.form_social_account_info_dict() ==
		      engine::ValueMap{{"gpgs_id", "g1"}, {"gpgs_session_token", R"({"AuthCode":"code-1"})"}});
		CHECK(UserIDs::get_user_id(UserIDType::GooglePlayGames) == "g1");

		manager.renew_all_session_tokens();
		adapter.renew_session_token(); // ignored while one runs
		CHECK(settle() == "renewed;");
		CHECK(adapter.SessionToken() == R"({"AuthCode":"code-2"})");

		manager.logout("GooglePlayGames");
		CHECK(take_events() == "-GooglePlayGames 0 ;");
		CHECK((!client.is_signed_in && adapter.UserID().empty() && auto_sign_in() == 0));
		CHECK(UserIDs::get_user_id(UserIDType::GooglePlayGames) == "");
	});
}

TEST_CASE("social adapters: the game platform's player and friends are reloaded")
{
	GameFolder().play([] {
		ScriptedPlayGames& client = ScriptedPlayGames::install();
		client.is_signed_in = true;
		client.user.user_name = "";
		start_listening();
		QVGooglePlayGamesManager& games = QVGooglePlayGamesManager::Instance();
		CHECK((GooglePlayServices::IsInstalled() && client.attempts == ""));
		CHECK((games.CurrentUser()->UserName == "Unknown User" && !games.CurrentUser()->PictureLoaded()));

		client.user.user_name = "ada";
		for (const char* const expected : {"Unknown User", "ada"}) { // 6 and 12 seconds after the load
			run_for(6);
			engine::Loop::current().pause(true);
			engine::Loop::current().pause(false);
			CHECK(games.CurrentUser()->UserName == expected);
		}

		games.load_friends();
		CHECK_FALSE(games.FriendsLoaded());
		client.friend_list = {{"f1", "Zoe"}, {"f2", "Max", "coin"}};
		games.load_friends();
		const auto zoe = games.get_friend("f1");
		client.friend_list = {{"f1", "Amy"}, {"f3", "Kim"}};
		games.load_friends();
		CHECK(games.FriendIds() == std::vector<std::string>{"f1", "f2", "f3"});
		CHECK((games.FriendsLoaded() && zoe->UserName == "Amy" && games.get_friend("f2")->PictureLoaded()));
		CHECK(games.get_friends_sorted_by_name()[1]->Id == "f3");
		CHECK((games.get_friend("g1") == games.CurrentUser() && !games.get_friend("")));
	});
}

TEST_CASE("social adapters: Game Center fails off iOS and adds nothing to requests")
{
	GameFolder().play([] {
		const auto adapter = std::make_shared<GameCenterAccountAdapter>();
		SocialAdapterConfig::Instance().m_adapters = {adapter};
		SocialManager& manager = start_listening();
		run_for(0.1);
		CHECK(take_events() == "+GameCenter 60006 GameCenter only supported on iOS;resolved;");
		adapter->logout();
		manager.renew_all_session_tokens();
		CHECK(take_events() == "-GameCenter 0 ;renewed;");

		QVGameCenterManager::authentication_info_retrieval_finished(
		    R"({"player_id":"p","display_name":"Ada"})");
		CHECK((adapter->UserID() == "p" && adapter->DisplayName() == "Ada"));
		CHECK((!adapter->IsLoggedIn() && adapter->form_social_account_info_dict().empty()));
	});
}
