// Logging in and the stored account, with the servers' stand-in.
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "engine/system/protected_store.h"
#include "framework/accounts/qv_account_login.h"
#include "framework/accounts/qv_account_sessions.h"
#include "framework/accounts/user_ids.h"
#include "framework/net/calls/data_encryptor.h"
#include "game/app/main.h"
#include "tests/framework/accounts/account_fixture.h"
#include "tests/support/metrics_tap.h"

#include <tuple>
#include <vector>

using namespace account_test;
using engine::Preferences;
using engine::ProtectedStore;
using hadrix::QVAccount;
using hadrix::UserIDs;
using hadrix::UserIDType;
using platform::ServerError;

TEST_CASE("accounts: a fresh install creates its account while loading, and a restart reuses the session")
{
	GameFolder folder;
	folder.play([] {
		watch_accounts();
		// The test does not log in itself; loading the game has to create the account.
		run_until(&game::Main::IsGamePlayable);
		CHECK(sent() == "create keys start");
		CHECK(outcome() == "complete;");

		const std::string player_id = UserIDs::get_user_id(UserIDType::PlayerID);
		const platform::Json& create = s_last_body["account/create"];
		// Name and password hash both come from the player ID. That is what lets the third run log
		// in again after a logout has cleared the account.
		CHECK(create["username"] == player_id);
		CHECK(create["password_hash"] == QVAccount::generate_password_hash(player_id));
		CHECK(create["public_key"] == hadrix::DataEncryptor::get_client_public_key());
		CHECK(create["gpgs_id"] == UserIDs::get_user_id(UserIDType::GooglePlayGames));
		CHECK(account().is_social_account_linked("GooglePlayGames"));
		const std::string keys = s_last_body["session/keys"]["keys"];
		// 256 digits are 128 bytes in upper-case hex.
		CHECK((keys.size() == 256 && keys.find_first_not_of("0123456789ABCDEF") == keys.npos));
	});
	folder.play([] {
		watch_accounts();
		CHECK(outcome() == "complete;");
		// The stored session is taken over without asking the servers.
		CHECK(sent() == "");
		CHECK(UserIDs::get_user_id(UserIDType::QVID) == account().QVID);
		AccountsManager::Instance().set_display_name("Ada"); // encrypted under the stored keys
		CHECK(outcome() == "name 0 Ada;");
		CHECK(sent() == "change_display_name");

		AccountsManager::Instance().logout();
		CHECK(outcome() == "logout;");
		// The server's key goes with the session, so nothing can be encrypted for the old one
		// after a logout.
		CHECK((!account().IsLoggedIn() && account().QVID.empty() && !hadrix::DataEncryptor::ServerRSA));
	});
	folder.play([] { // the user name is taken now, by the player's own account
		watch_accounts();
		CHECK(outcome() == "complete;");
		CHECK(sent() == "create login keys start");
		// The name was set before the logout, so it must have come back from the server.
		CHECK(account().QVDisplayName == "Ada");
		// The login has to ask Play Games for a new token instead of sending the one already used
		// for the creation.
		CHECK(s_last_body["account/login"]["gpgs_session_token"] !=
		      s_last_body["account/create"]["gpgs_session_token"]);
	});
}

TEST_CASE("accounts: a login that fails at any step reports one result, and the game can still be played")
{
	// Each row gives the refused action, the actions sent up to the end, and the events. A refused
	// session/start does not spoil the login: the account still completes.
	const std::tuple<const char*, const char*, const char*> CASES[] = {
	    {"account/create", "create", "failed 13;"},
	    {"session/keys", "create keys", "failed 13;"},
	    {"session/start", "create keys start", "complete;"},
	    {nullptr, "", "failed 80002;"}, // no reply at all
	};
	for (const auto& each : CASES)
		GameFolder().play([&] {
			const auto [refused, requests, result] = each;
			watch_accounts();
			if (refused)
				s_refused[refused] = ServerError::NotAllowed;
			else
				cut_off_servers();
			// Reaching the habitat shows that loading goes on without an account.
			run_to_habitat();
			CHECK(outcome() == result);
			CHECK(sent() == requests);
		});
}

TEST_CASE("accounts: a login with another player's user name fails once")
{
	GameFolder().play([] {
		start_logged_in();
		const auto stranger = std::make_shared<QVAccount>();
		// The same user name with a different password: the creation fails because the name is
		// taken, and the login that follows fails because the hash differs.
		stranger->QVUsername = account().QVUsername;
		stranger->QVPasswordHash = QVAccount::generate_password_hash("another");
		AccountsManager::Instance().login_with_credentials(stranger);
		CHECK(outcome() == "failed 13;");
		CHECK(sent() == "create login");
		// A failed login must not leave an ID in the record.
		CHECK(stranger->QVID.empty());
	});
}

static std::vector<engine::ValueMap> s_metrics;

// Keeps only the accounts manager's metrics, so that s_metrics.back() below is not some other
// event of the game.
static void note_metric(const hadrix::MetricEventData& event)
{
	if (event.EventName.starts_with("Hadrix:AccountsManager:")) s_metrics.push_back(event.AdditionalData);
}

// Serves the login event and both session events, which share this signature.
static void note_result(Code code, const std::string& message, hadrix::AccountPtr)
{
	note("result", code, message);
}

TEST_CASE("accounts: a bad reply to a login or a token renewal is reported and sent as a metric")
{
	GameFolder().play([] {
		MetricsTap::install(note_metric);
		start_logged_in();
		// Waits for the metric of the successful login; if it arrived later, it could be taken for
		// that of a reply below.
		run_until([] { return !s_metrics.empty(); });
		CHECK(s_metrics[0]["Error"].text() == "None(0)");
		// Otherwise each failure could add a "failed" event next to the result, and the exact
		// comparisons would break.
		AccountsManager::on_login_failed_event.remove<&note_failed>();
		auto& login = hadrix::QVAccountLogin::Instance();
		login.on_qv_account_login_event.add<&note_result>();
		// An ID sent as a number counts as missing, as in the second row. The presence of
		// "suggested" is enough for a taken name, even when it is null. A reply without data
		// passes on the server's own code, and since 503 has no name, its metric shows the number
		// twice.
		const std::tuple<const char*, const char*, const char*> REPLIES[] = {
		    {R"({"data":{}})", "60004 ResponseData missing", "ClientMissingData(60004)"},
		    {R"({"data":{"qv_id":7,"session_token":"t"}})", "60004 Missing UserId",
		     "ClientMissingData(60004)"},
		    {R"({"data":{"qv_id":"7"}})", "60004 Missing SessionToken", "ClientMissingData(60004)"},
		    {R"({"data":{"qv_id":"7","session_token":"t","public_key":"?:?"}})",
		     "60002 Failed to get authorization data from server", "ClientInvalidKey(60002)"},
		    {R"({"data":{"suggested":null}})",
		     "14 Server suggested username because given one already exists", "ServerUserExists(14)"},
		    {R"({"code":503,"msg":"busy"})", "503 busy", "503(503)"},
		};
		for (const auto& [reply, result, metric] : REPLIES) {
			const auto record = std::make_shared<QVAccount>();
			login.set_unit_test_response(std::string_view(reply));
			login.login_qv_account(record);
			// The prepared reply is handled within the call, so the event can be read without
			// letting time pass.
			CHECK(std::exchange(s_events, "") == std::string("result ") + result + ";");
			CHECK(s_metrics.back()["Error"].text() == metric);
			CHECK((record->QVID.empty() && !record->IsLoggedIn()));
		}
		login.login_qv_account(AccountsManager::Instance().Account());
		CHECK(outcome() == "result 60006 User is already logged in.;");

		auto& sessions = hadrix::QVAccountSessions::Instance();
		sessions.on_account_renew_token_finished_event.add<&note_result>();
		sessions.on_cypher_keys_sent_event.add<&note_result>();
		// Without the server's key the session keys cannot be encrypted, so this fails before
		// anything is sent.
		hadrix::DataEncryptor::clear_server_keys();
		sessions.send_session_cypher_keys(AccountsManager::Instance().Account());
		CHECK(outcome() == "result 60005 Failed to process cypher keys.;");
		// An empty token counts as missing. The renewal then fails and the account ends up logged
		// out.
		sessions.set_unit_test_response(std::string_view(R"({"data":{"session_token":""}})"));
		AccountsManager::Instance().renew_token();
		CHECK(outcome() == "result 60004 Session Token missing;");
		CHECK((!account().IsLoggedIn() && sent() == ""));

		// The reply breaks off inside the token. The metric may hold only the fixed error text, so
		// that no part of a token gets into it.
		intercept_servers([](const engine::HttpRequest&) {
			return engine::HttpReply{.status = 200, .body = R"({"data":{"session_token":"s3cret)"};
		});
		AccountsManager::Instance().renew_token();
		// Called only to let the request finish; its events are not compared.
		outcome();
		CHECK(s_metrics.back()["AdditionalData"].text() ==
		      R"({"ErrorStr":"Failed to decode the json data."})");
	});
}

TEST_CASE("accounts: secrets of earlier versions move to the protected store; a damaged session is dropped")
{
	static constexpr const char* SECRETS[] = {QVAccount::SAVE_KEY_SESSION_TOKEN, QVAccount::SAVE_KEY_PASSWORD,
	                                          QVAccount::SAVE_KEY_CLIENT_RSA, QVAccount::SAVE_KEY_AES,
	                                          QVAccount::SAVE_KEY_HMAC};
	GameFolder folder;
	folder.play([] {
		start_logged_in();
		for (const char* const key : SECRETS) {
			// Rebuilds the old layout by moving each secret back to the preferences. value()
			// throws if one was never stored, so the test cannot pass on an empty store.
			Preferences::set_string(key, ProtectedStore::get(key).value());
			ProtectedStore::remove(key);
		}
	});
	folder.play([] {
		start_logged_in();
		AccountsManager::Instance().set_display_name("Ada");
		CHECK(outcome() == "name 0 Ada;");
		// The rename alone is sent, so the moved keys and token still belong to a working session.
		CHECK(sent() == "change_display_name");
		// An empty optional compares less than any text, so this requires a secret that is both
		// present and not empty.
		for (const char* const key : SECRETS)
			CHECK((!Preferences::has(key) && ProtectedStore::get(key) > ""));
		// A key that cannot be decoded makes the stored session useless, but the password is
		// intact, so the next run logs in again.
		ProtectedStore::set(QVAccount::SAVE_KEY_HMAC, "not Base64!");
	});
	folder.play([] {
		watch_accounts();
		CHECK(outcome() == "complete;");
		CHECK(sent() == "login keys start");
		// Without the password nothing is left to log in with, and loading must not treat the
		// account as logged in.
		ProtectedStore::remove(QVAccount::SAVE_KEY_PASSWORD);
		account().load();
		CHECK_FALSE(account().IsLoggedIn());
	});
}

TEST_CASE("accounts: an account that has lost part of its stored data logs in again")
{
	// Secrets and plain settings are stored in separate folders, so either can be lost while the
	// other remains.
	for (const char* const lost : {"protected", "preferences"}) {
		CAPTURE(lost);
		GameFolder folder;
		folder.play([] { start_logged_in(); });
		REQUIRE(engine::delete_recursively(folder.path() + "/" + lost));
		// The first run repairs the account, the second shows that the repair was stored. Creation
		// or login may come first, so only the end of the list is compared.
		for (const bool is_first : {true, false})
			folder.play([is_first] {
				watch_accounts();
				CHECK(outcome() == "complete;");
				CHECK(sent().ends_with(is_first ? "keys start" : ""));
				AccountsManager::Instance().set_display_name("Ada");
				CHECK(outcome() == "name 0 Ada;");
			});
	}
}

TEST_CASE("accounts: the password hash never changes, because it identifies existing accounts")
{
	GameFolder().play([] {
		// The server compares logins with the hash it received at creation. If the same player ID
		// gave another result, the player could not get back into the account, so these values
		// must stay as they are.
		CHECK(QVAccount::generate_password_hash("playerid.1") ==
		      "fc61eff3ec6d2b2f5ef6f5b5bfd29eed8a95a7b49bd0b238dbca7744b311cdd2");
		CHECK(QVAccount::generate_password_hash("") ==
		      "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
	});
}
