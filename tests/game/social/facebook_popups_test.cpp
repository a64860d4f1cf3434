/*
 * Plays whole game sessions in which the Facebook popups and the inbox toast are opened, tapped
 * and followed to the popup or screen they lead to. The scripted module stands in for Facebook:
 * whether it is installed, silent or has invitees decides how a login or an invite ends. Game and
 * module state carry over from one step of a session to the next, so the order of the steps
 * matters. Unrelated conditions get a new game folder.
 */
#include "engine/content/templates.h"
#include "framework/accounts/qv_cloud_save_manager.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/cloud/ui/popup_cloud_save_restore.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/toasts/toaster.h"
#include "game/social/ui/popup_facebook_connected.h"
#include "game/social/ui/popup_facebook_connecting.h"
#include "game/social/ui/popup_facebook_disconnected.h"
#include "game/social/ui/popup_facebook_info.h"
#include "game/social/ui/popup_facebook_info_cloud_save.h"
#include "game/social/ui/popup_facebook_invite.h"
#include "game/social/ui/popup_facebook_limit_reached.h"
#include "game/social/ui/popup_facebook_no_requests.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/social/ui/screen_facebook_request.h"
#include "game/social/ui/toast_inbox.h"
#include "game/ui/managers/pending_popups.h"
#include "game/ui/popups/popup_no_internet.h"
#include "tests/game/social/facebook_fixture.h"
#include "tests/support/touch.h"

using namespace facebook_test;

// The rows share one session, so each must leave the popup stack empty for the next.
TEST_CASE("every failure to connect to Facebook ends in one popup that says why")
{
	GameFolder().play([] {
		start_online();
		using Cloud = hadrix::QVCloudSaveManager;
		const struct {
			void (*meanwhile)();
			const char* text;
		} cases[] = {
		    {[] {}, "Logging in to Facebook failed.\n\nFacebook Module Not Installed"},
		    {[] {}, "Logging in to Facebook failed."}, // the time-out
		    {[] { Cloud::OnHeaderInfoLoadFailedEvent("A"); }, "Looking for your cloud save failed.\n\nA"},
		    {[] { Cloud::OnSaveStateLoadFailedEvent("B"); }, "Loading your cloud save failed.\n\nB"},
		};
		for (const auto& row : cases) {
			INFO(std::string(row.text));
			tap(open<PopupFacebookInfo>(), "on_login_click");
			wait_for<PopupFacebookConnecting>();
			// The cloud save failures are raised by hand while the connecting popup waits. The
			// other rows do nothing here and let the login itself fail.
			row.meanwhile();
			auto* const popup = wait_for<PopupFacebookDisconnected>();
			CHECK(shows(popup, row.text));
			CHECK(popup->ShowSource() == UISource::PopupFacebookConnectingFailure);
			tap(popup, "on_dismiss_click", 0.5);
			CHECK(PopupManager::stack().empty());
			// The first row needs the module to be absent. From the second on, a silent module
			// leaves the login unanswered, so it can end only by the time-out or by the event
			// raised above.
			Module::install().is_silent = true; // for all cases but the first
		}
	});
}

TEST_CASE(
    "a Facebook login is confirmed, a cloud save found later is offered once, and the player can log out")
{
	GameFolder().play([] {
		start_online();
		Module::install();
		tap(open<PopupFacebookInfoCloudSave>(), "on_login_click");
		wait_for<PopupFacebookConnected>();
		CHECK(QVFacebookManager::UserID() == "999");

		// A reference to the flag itself, so that the loop can clear it as well as read it.
		bool& is_pending = PendingPopups::flag<PopupCloudSaveRestore>();
		for (const bool is_first : {true, false}) {
			CloudSaveHandler::on_cloud_save_available_event();
			// The exchange clears the flag after the first event. The second event would have to
			// set it anew, and the expected false shows that it does not.
			CHECK(std::exchange(is_pending, false) == is_first);
		}
		// Nothing taps the confirmation, so it has to go away by itself.
		run_until([] { return PopupManager::stack().empty(); }, 5);

		// With the player logged in, this request to show the login popup must leave the stack
		// empty.
		PopupManager::show<PopupFacebookInfoCloudSave>({UISource::DebugMenu});
		run_for(0.5);
		CHECK(PopupManager::stack().empty());

		auto* const info = open<PopupFacebookInfo>();
		CHECK_FALSE(find_button(info, "on_login_click"));
		tap(info, "on_logout_click");
		CHECK_FALSE(QVFacebookManager::IsLoggedIn());
	});
}

TEST_CASE("the Facebook invite button needs a connection, a login and invites left")
{
	// This session never goes online, so the tap must end at the connection popup.
	GameFolder().play([] {
		run_to_habitat();
		UITemplateManager::register_dormant<PopupFacebookInvite>();
		tap(open<PopupFacebookInvite>(), "on_facebook_invite_click");
		CHECK(PopupManager::is_active<PopupNoInternet>());
	});
	GameFolder().play([] {
		start_online();
		tap(open<PopupFacebookInvite>(), "on_facebook_invite_click");
		// Dismissing the login popup brings the invite popup back, which is why the loop below
		// waits for it without opening it again.
		tap(wait_for<PopupFacebookInfo>(), "on_dismiss_click");

		Module& module = Module::install();
		module.invitees = {"1", "2", "3", "4", "5"};
		log_in();
		// The first tap invites all five invitees, which uses up the daily five. The second must
		// show the limit instead of another invite dialog.
		for (int32_t i = 0; i < 2; ++i) tap(wait_for<PopupFacebookInvite>(), "on_facebook_invite_click");
		CHECK(module.shown_invites.size() == 1);
		CHECK(shows(wait_for<PopupFacebookLimitReached>(),
		            "You have sent all of today's invites. Come back tomorrow!"));

		PopupManager::dismiss_all();
		run_for(0.5);
		tap(open<PopupFacebookNoRequests>(), "on_facebook_request_click");
		run_until([] { return ScreenManager::is_active<ScreenFacebookRequest>(); }, 2);
	});
}

TEST_CASE("the Facebook inbox toast is relevant while requests wait and opens the inbox")
{
	GameFolder().play([] {
		Module& module = start_with_friends(1);
		Toaster& toaster = *HUD::Toaster();
		CHECK_FALSE(toaster.get<ToastInbox>());
		const auto toast =
		    engine::Templates::instantiate(ToastInbox::CLASS_NAME, toaster.object()).get<ToastInbox>();
		// The toaster has no inbox toast so far, so the test makes one and hands it over as the
		// whole list.
		toaster.setup_toast({toast});
		CHECK_FALSE(toast->is_relevant());

		module.receive_request(0, GIFT);
		// A request for the toast can be turned down, so it is repeated until one is granted or
		// the toast is already showing.
		run_until([&] { return toaster.request_toast<ToastInbox>() || toast->IsShowing(); }, 30);
		run_for(0.5);
		Player::click(toast->object());
		run_until([] { return ScreenManager::is_active<ScreenFacebookInbox>(); }, 2);
		CHECK(ScreenManager::get<ScreenFacebookInbox>()->ShowSource() == UISource::ToastInbox);
	});
}
