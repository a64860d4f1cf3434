// Screenshot samples of the Facebook screens and popups, with a scripted module and made-up friends.
#include "app/samples.h"
#include "engine/content/texts.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/app/main.h"
#include "game/social/facebook_reward_manager.h"
#include "game/social/ui/popup_facebook_connecting.h"
#include "game/social/ui/popup_facebook_disconnected.h"
#include "game/social/ui/popup_facebook_info.h"
#include "game/social/ui/popup_facebook_info_cloud_save.h"
#include "game/social/ui/popup_facebook_limit_reached.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/social/ui/screen_facebook_request.h"
#include "game/social/ui/toast_inbox.h"
#include "platform/facebook/scripted_facebook_module.h"

namespace game {

using hadrix::QVFacebookManager;
using platform::ScriptedFacebookModule;

// Puts a scripted module in place of the real Facebook one, so that the social screens can be
// shown without an account. The inbox, request and toast samples log in with made-up friends,
// while the two info popups start from a logged-out state. Friends, their data and their requests
// must be in place before the login, which then gets some game time to take effect.
static void log_in_with_friends()
{
	ScriptedFacebookModule& module = ScriptedFacebookModule::install();
	module.add_friends(120);
	const double now = hadrix::DateTimeUtilities::get_timestamp_from_epoch_double(Main::Date());
	// Only the first three of the 120 friends get a last-played time, set to the current date; the
	// others have no such entry.
	for (size_t i = 0; i < 3; ++i) module.friends[i].user_data = {{"LastPlayedTime", now}};
	// Requests 1, 4, 7 and 10 carry RewardKey and the other eight AgreementRewardKey, so both
	// kinds are present.
	for (int32_t i = 0; i < 12; ++i)
		module.receive_request(i, i % 3 == 1 ? "RewardKey" : "AgreementRewardKey");
	// An earlier sample may have left the player logged in. Logging out first makes this a fresh
	// login, which meets the friends and requests set up above.
	QVFacebookManager::logout();
	QVFacebookManager::login();
	Sample::run_for(1.5);
}

static Arguments logged_out()
{
	QVFacebookManager::logout();
	return {};
}

static const Sample s_inbox{ScreenFacebookInbox::CLASS_NAME, [] {
	                            log_in_with_friends();
	                            return Arguments{};
                            }};
static const Sample s_request{ScreenFacebookRequest::CLASS_NAME, [] {
	                              log_in_with_friends();
	                              return Arguments{CurrencyType::RewardKey};
                              }};
static const Sample s_toast{ToastInbox::CLASS_NAME, [] {
	                            log_in_with_friends();
	                            return Arguments{};
                            }};
static const Sample s_info{PopupFacebookInfo::CLASS_NAME, &logged_out};
static const Sample s_cloud_save{PopupFacebookInfoCloudSave::CLASS_NAME, &logged_out};
static const Sample s_connecting{PopupFacebookConnecting::CLASS_NAME, [] {
	                                 // Set before the popup is shown, so that no answer from the
	                                 // module ends the connecting state.
	                                 ScriptedFacebookModule::install().is_silent = true;
	                                 return Arguments{};
                                 }};
static const Sample s_disconnected{PopupFacebookDisconnected::CLASS_NAME, [] {
	                                   return Arguments{engine::Texts::get("ERROR_FACEBOOK_CANNOT_LOGIN") +
	                                                    "\n\n" + platform::FacebookModule::NOT_INSTALLED};
                                   }};
static const Sample s_limit{PopupFacebookLimitReached::CLASS_NAME, [] {
	                            // Only the side effect matters; the answer is ignored.
	                            FacebookRewardManager::can_send_requests("RewardKey"); // schedules the reset
	                            return Arguments{false};
                            }};

} // namespace game
