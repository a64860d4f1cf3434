// Changes of names and social links, and the repair of session tokens, with the servers' stand-in.
#include "engine/system/files.h"
#include "framework/accounts/qv_account_settings.h"
#include "framework/accounts/qv_account_social_link.h"
#include "platform/servers/server_sessions.h"
#include "tests/framework/accounts/account_fixture.h"
#include "tests/framework/social/social_fixture.h"

using namespace account_test;
using hadrix::QVAccountSettings;
using hadrix::QVAccountSocialLink;
using platform::ServerError;

namespace {

// Message and suggestion are joined without a space, so the expected texts below show them as one
// word.
void note_username(Code code, const std::string& message, const std::string& suggestion)
{
	note("username", code, message + suggestion);
}
void note_check(Code code, const std::string& message, const std::vector<hadrix::AccountPtr>&)
{
	note("check", code, message);
}
void note_link(Code code, const std::string& message)
{
	// Texts are kept only from ClientMissingAppId upwards; for lower codes the log holds just the
	// number.
	note("link", code, code < Code::ClientMissingAppId ? "" : message);
}

// Lets the test edit the server's record of the current session.
void edit_session(const std::function<void(platform::ServerSession&)>& edit)
{
	platform::ServerStore store(engine::data_folder() + "/servers");
	platform::ServerSessions sessions(store, /*now=*/0);
	// This is a copy, so the server's record changes only with save. It is looked up by the token
	// the game holds at this moment, so an edit must come before that token is replaced.
	platform::ServerSession session = sessions.find(account().SessionToken());
	edit(session);
	sessions.save(session);
}

// Only the server's record changes. The game keeps its token and learns of the expiry when its
// next request is refused.
void expire_token()
{
	edit_session([](platform::ServerSession& session) { session.expiry_time = 0; });
}

void rename_to(const char* name) { AccountsManager::Instance().set_display_name(name); }

} // namespace

TEST_CASE("account changes: an expired or invalid session token is replaced, and the request is sent again")
{
	GameFolder folder;
	folder.play([] {
		start_logged_in();
		const std::string old_token = account().SessionToken();
		expire_token();
		rename_to("Ada");
		CHECK(outcome() == "complete;name 0 Ada;");
		// The first attempt is missing from this list because the expired session is refused
		// before the hook that records actions runs. The rename appears only when it is sent again
		// with the new token.
		CHECK(sent() == "token_renew keys start change_display_name");
		CHECK(account().SessionToken() != old_token);

		bool is_refused = false;
		intercept_servers([&](const engine::HttpRequest& request) {
			// std::exchange lets just the first request through to the 403 reply; the renewal and
			// the repeated rename are served normally.
			if (std::exchange(is_refused, true)) return serve_normally(request);
			return engine::HttpReply{.status = 403, .body = R"({"err":{"code":16}})"};
		});
		rename_to("Abe");
		CHECK(outcome() == "complete;name 0 Abe;");
		CHECK(sent() == "token_renew keys start change_display_name");

		// Without its HMAC key the session cannot be renewed, so the game has to log in again, as
		// the list of actions shows.
		edit_session([](platform::ServerSession& session) { session.hmac_key.clear(); });
		rename_to("Bea");
		CHECK(outcome() == "complete;name 0 Bea;");
		CHECK(sent() == "login keys start change_display_name");
	});
	// A second run in the same folder shows that the last name has outlived the restart.
	folder.play([] {
		start_logged_in();
		CHECK(account().QVDisplayName == "Bea");
	});
}

TEST_CASE("account changes: a request whose session token cannot be repaired fails once")
{
	GameFolder().play([] {
		start_logged_in();
		const std::string CHANGE = "account/change_display_name";
		// This refusal stays in place, so the repeated request fails too. The game must then
		// report the error with the old name instead of starting another repair. Here the first
		// attempt is in the list, because the hook itself refuses it.
		s_refused[CHANGE] = ServerError::TokenExpired;
		rename_to("Ada");
		CHECK(outcome() == "complete;name 60009 Keeper 1;");
		CHECK(sent() == "change_display_name token_renew keys start change_display_name");

		// An invalid token leads to a login, an expired one to a renewal.
		s_refused[CHANGE] = ServerError::TokenInvalid;
		rename_to("Ada");
		CHECK(outcome() == "complete;name 60010 Keeper 1;");
		CHECK(sent() == "change_display_name login keys start change_display_name");

		// The repair for the second request ends that for the first in an error. One renewal serves both.
		QVAccountSettings::on_account_exists_event.add<&note_username>();
		// Assigning the whole map also lifts the refusal of the rename that was set above.
		s_refused = {{"account/username_check", ServerError::TokenExpired}};
		expire_token();
		AccountsManager::Instance().check_if_username_is_available("ada");
		rename_to("Ada");
		const std::string both = outcome();
		// Only the start and the end are compared, which leaves the wording of the first error
		// open.
		CHECK((both.starts_with("username 60009") && both.ends_with(";complete;name 0 Ada;")));

		// With the login refused as well, the repair itself fails. The failed login is reported
		// first, then the rename with the name that is still valid, and the account must not stay
		// marked as changing.
		s_refused = {{CHANGE, ServerError::TokenInvalid}, {"account/login", ServerError::General}};
		rename_to("Bea");
		CHECK(outcome() == "failed 1;name 60010 Ada;");
		CHECK((!account().IsLoggedIn() && !account().ChangeInProgress));
	});
}

TEST_CASE("account changes: names are checked, and a change is refused while another is running")
{
	GameFolder().play([] {
		start_logged_in();
		AccountsManager& manager = AccountsManager::Instance();
		QVAccountSettings::on_account_exists_event.add<&note_username>();
		// An empty name, a free one, and the account's own, which is taken and comes back with a 2
		// added as the suggestion.
		for (const std::string& name : {std::string(), std::string("free"), account().QVUsername})
			manager.check_if_username_is_available(name);
		CHECK(outcome() ==
		      "username 60004 Username missing;username 0;username 60007 " + account().QVUsername + "2;");
		QVAccountSettings::Instance().set_unit_test_response(
		    std::string_view(R"({"data":{"valid_user":false}})"));
		manager.check_if_username_is_available("odd");
		CHECK(outcome() == "username 60004 No valid data found in response;");

		rename_to("");
		rename_to("Ada");
		rename_to("Bea");
		// The rename to Ada is still running here, since outcome has not yet let time pass: a name
		// change does not set ChangeInProgress.
		CHECK_FALSE(account().ChangeInProgress);
		// Refusals are raised at once, so both come before Ada's result and carry the old name.
		CHECK(outcome() == "name 60004 Keeper 1;name 60011 Keeper 1;name 0 Ada;");
		// Empties the record, so that the check below sees only what the renewals send.
		sent();
		manager.renew_token();
		// The second call joins the renewal that is already running: one token_renew is sent and
		// one completion raised. The rename is refused meanwhile.
		manager.renew_token();
		rename_to("Bea");
		CHECK(outcome() == "name 60011 Ada;complete;");
		CHECK(sent() == "token_renew keys start");

		// A logout has to work without any reply from the servers.
		cut_off_servers();
		manager.logout();
		CHECK(outcome() == "logout;");
		rename_to("Bea");
		CHECK(outcome() == "name 60006;");
	});
}

TEST_CASE("account changes: a social sign-in is linked, checked and unlinked")
{
	GameFolder().play([] {
		ScriptedPlayGames& client = ScriptedPlayGames::install();
		// The player declines the Play Games sign-in, so the account is created without a social
		// ID and can be linked later.
		client.accepts = false;
		start_logged_in();
		CHECK_FALSE(s_last_body["account/create"].contains("gpgs_id"));
		const hadrix::AccountPtr record = AccountsManager::Instance().Account();
		AccountsManager::on_login_complete_event.remove<&note_complete>(); // raised after every social login
		QVAccountSocialLink::on_account_attach_event.add<&note_link>();
		QVAccountSocialLink::on_account_detach_event.add<&note_link>();
		QVAccountSettings::on_accounts_check_event.clear(); // the manager would log in
		QVAccountSettings::on_accounts_check_event.add<&note_check>();
		QVAccountSocialLink& links = QVAccountSocialLink::Instance();
		const std::string ID = "GooglePlayGames";

		// In order: a check without a linked ID passes, erasing needs a sign-in, "Nobody" is no
		// known adapter, and the client declines the sign-in. None of these may reach the servers.
		QVAccountSettings::Instance().perform_accounts_check(record);
		links.debug_erase_social_id_from_all_accounts(record, ID);
		links.attach_new_account(record, "Nobody");
		links.attach_new_account(record, ID);
		CHECK(outcome() == "check 0;link 60006 Not logged into Social Adapter.;"
		                   "link 60004 Social Adapter missing;link 60101 GooglePlayGames login failed;");
		CHECK(sent() == "");

		client.accepts = true;
		// Linking has to survive an expired token as well: the session is repaired first, then the
		// link is sent.
		expire_token();
		links.attach_new_account(record, ID);
		CHECK(outcome() == "link 0;");
		CHECK(sent() == "token_renew keys start add_social_link");
		CHECK(s_last_body["account/add_social_link"]["target_accounts"]["gpgs_id"] == "g1");
		CHECK(record->is_social_account_linked(ID));

		QVAccountSettings::Instance().perform_accounts_check(record);
		CHECK(outcome() == "check 0;");
		// A refused check is reported as missing data, not with the server's own code.
		s_refused["account/account_discrepancy"] = ServerError::General;
		QVAccountSettings::Instance().perform_accounts_check(record);
		CHECK(outcome() == "check 60004 ResponseData missing;");

		// Detaching signs the client out but keeps the link in the record, so the same ID can be
		// attached again. Erasing, further down, removes the link too.
		links.debug_detach_adapter_from_current_account(record, ID, /*force_detach=*/true);
		CHECK(outcome() == "link 0;");
		CHECK((!client.is_signed_in && record->is_social_account_linked(ID)));

		links.attach_new_account(record, ID);
		CHECK(outcome() == "link 0;");
		links.debug_erase_social_id_from_all_accounts(record, ID);
		CHECK(outcome() == "link 0;");
		CHECK((!client.is_signed_in && !record->is_social_account_linked(ID) && !record->ChangeInProgress));
	});
}
