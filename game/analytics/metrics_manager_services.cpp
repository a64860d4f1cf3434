// Which analytics event reports adverts, friends, the game platform, notifications and the session.
#include "framework/device/notifications/local_notification_data.h"
#include "framework/runtime/device/platforms.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/analytics/metric_tracking.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/app/main.h"
#include "game/enums/incent_type.h"
#include "game/enums/push_notification_type.h"
#include "game/rules/source_rules.h"
#include "game/shop/product_manager.h"
#include "game/social/game_social_manager.h"
#include "game/social/ui/popup_game_social.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/tutorials/notifications/notification_manager.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using namespace MetricsVocabulary;
using namespace MetricTracking;
using Data = MetricData;

namespace {

// ---- Adverts

void on_internal_interstitial_show_listener(const InternalInterstitial& interstitial)
{
	Data data;
	// Every interstitial reports its identifier and placement; the product type is added for one
	// subclass only.
	data.set(DATA_KEY_IDENTIFIER, interstitial.Identifier())
	    .set(DATA_KEY_PLACEMENT, interstitial.PlacementID());
	// The product type comes from the pack that ProductManager holds as active at this moment, not
	// from the interstitial itself. The result is right only while the two refer to the same pack.
	if (dynamic_cast<const InternalInterstitialProductPack*>(&interstitial))
		data.set(DATA_KEY_PRODUCT_TYPE, ProductManager::ActivePackTypeIAP());
	track({DATA_KEY_DISPLAYED, SUBTYPE_UI}, data);
}

void track_incent_click(const char* kind, const UIBase* piece, IncentType type)
{
	// A request with no interface piece behind it is dropped. The caller's kind becomes the second
	// part of the event name, which is all that separates videos from offerwalls here.
	if (!piece) return;
	track({DATA_KEY_DISPLAYED, kind}, Data()
	                                      .set(DATA_KEY_INCENT_TYPE, type)
	                                      .append_festival_data()
	                                      .append_ui_data(piece)
	                                      .append_tournament_data());
}

void on_watch_video_click_listener(const UIBase* piece, IncentType type)
{
	track_incent_click(SUBTYPE_INCENT_VIDEO, piece, type);
}

void on_offerwall_click_listener(const UIBase* piece, IncentType type)
{
	track_incent_click(SUBTYPE_OFFERWALL, piece, type);
}

// Handles both kinds of reward, unlike the two click listeners, because completion arrives as a
// single event. The type decides: an offerwall sends an extra CPE event first and then its own
// completion, a video sends the completion alone.
void on_incent_complete_listener(IncentType type, int32_t points)
{
	const bool is_offerwall = EnumHelper::is_offerwall(type);
	if (is_offerwall) MetricsManager::send_cpe_event(CPE_EVENT_OFFERWALL_COMPLETED);
	Data data;
	data.set_int(DATA_KEY_AMOUNT, points).set(DATA_KEY_INCENT_TYPE, type);
	// The completion event does not say which piece asked for the advert, so it is fetched from
	// UIManager. That requester must therefore still be set when the completion arrives.
	data.append_festival_data().append_tournament_data().append_ui_data(UIManager::IncentRequester());
	track({DATA_KEY_COMPLETED, is_offerwall ? SUBTYPE_OFFERWALL : SUBTYPE_INCENT_VIDEO}, data);
}

// ---- Friends and the game platform

void track_friends(const char* name, int32_t count)
{
	// The three friend events differ only in their first name and in the number sent as the
	// amount.
	track({name, SUBTYPE_FACEBOOK},
	      Data().set_int(DATA_KEY_AMOUNT, count).append_festival_data().append_tournament_data());
}

void on_app_invite_completed_listener(const std::vector<std::string>& friends, const std::string& /*request*/)
{
	// An empty list sends nothing, so an invite event has an amount of at least 1. Three friends
	// give one event with the amount 3, not three events.
	if (!friends.empty()) track_friends(DATA_KEY_INVITES_SENT, int32_t(friends.size()));
}

void on_app_request_completed_listener(const std::vector<std::string>& friends,
                                       const std::string& /*request*/)
{
	if (!friends.empty()) track_friends(DATA_KEY_REQUEST_SENT, int32_t(friends.size()));
}

void on_facebook_requests_accepted_listener(int32_t count)
{
	// The count is passed on as it comes, with no check for zero, unlike the two listeners above
	// that skip an empty list.
	track_friends(DATA_KEY_REQUEST_ACCEPTED, count);
}
void on_facebook_login_complete_listener() { track({DATA_KEY_LOGIN_COMPLETE, SUBTYPE_FACEBOOK}); }
void on_facebook_logout_complete_listener() { track({DATA_KEY_LOGOUT_COMPLETE, SUBTYPE_FACEBOOK}); }

// The platform is settled at compile time. Every build that is not for iOS reports Google Play
// Games. The four events below share this constant, so signing in, signing out and the two buttons
// always name the same service.
constexpr const char* GAME_SOCIAL =
    hadrix::Platforms::IsiOS() ? SUBTYPE_GAME_CENTER : SUBTYPE_GOOGLE_PLAY_GAMES;

void on_game_social_login_complete_listener() { track({DATA_KEY_SIGNED_IN, SUBTYPE_GAMEPLAY, GAME_SOCIAL}); }
void on_game_social_logout_complete_listener()
{
	track({DATA_KEY_SIGNED_OUT, SUBTYPE_GAMEPLAY, GAME_SOCIAL});
}

void on_popup_game_social_achievements_listener()
{
	track({DATA_KEY_CLICKED, SUBTYPE_UI, GAME_SOCIAL, SUBTYPE_ACHIEVEMENTS});
}

void on_popup_game_social_leaderboards_listener()
{
	track({DATA_KEY_CLICKED, SUBTYPE_UI, GAME_SOCIAL, SUBTYPE_LEADERBOARDS});
}

// ---- Notifications and the session

void on_game_notifications_processed_listener(const NotificationManager::Notifications& notifications)
{
	if (notifications.empty()) return;
	// The first name is taken before the loop so that no comma leads the text. Identifiers a, b
	// and c give "a,b,c" in a single event, and one identifier stands alone. The check above is
	// needed because front() on an empty list is undefined.
	std::string names = notifications.front().Identifier;
	for (size_t index = 1; index < notifications.size(); ++index)
		names += "," + notifications[index].Identifier;
	track({DATA_KEY_SENT, SUBTYPE_NOTIFICATION, SUBTYPE_LOCAL}, Data().set(DATA_KEY_NAME, names));
}

void on_push_notification_processed_listener(PushNotificationType type)
{
	Data data;
	data.set(DATA_KEY_NAME, type);
	// The reward is fixed here as premium currency and is not read from the notification. If that
	// notification type ever grants something else, this line has to change with it.
	if (type == PushNotificationType::ChurnIncentivized) data.set(DATA_KEY_REWARD_ID, CurrencyType::Premium);
	track({DATA_KEY_RECEIVED, SUBTYPE_NOTIFICATION, SUBTYPE_PUSH}, data);
}

void on_main_notifications_changed_listener(bool is_on)
{
	track({DATA_KEY_TOGGLED, SUBTYPE_NOTIFICATION}, Data().set(DATA_KEY_IS_ACTIVE, is_on));
}

// A session change sends no event of its own from here; it only has the user attributes set again.
void on_main_session_changed_listener() { MetricsManager::set_user_attributes(); }

} // namespace

// Binds the listeners of this namespace to static events, so no object of the sending classes is
// needed at this point. A listener without a line here stays silent.
void MetricsManager::add_service_listeners()
{
	using hadrix::QVFacebookManager;
	listen<&on_app_invite_completed_listener>(QVFacebookManager::on_app_invite_completed_event);
	listen<&on_app_request_completed_listener>(QVFacebookManager::on_app_request_completed_event);
	listen<&on_facebook_login_complete_listener>(QVFacebookManager::on_login_complete_event);
	listen<&on_facebook_logout_complete_listener>(QVFacebookManager::on_logout_complete_event);
	listen<&on_game_social_login_complete_listener>(GameSocialManager::on_game_social_login_complete_event);
	listen<&on_game_social_logout_complete_listener>(GameSocialManager::on_game_social_logout_complete_event);
	listen<&on_incent_complete_listener>(IncentivizeManager::on_incent_complete_event);
	listen<&on_internal_interstitial_show_listener>(InternalInterstitial::on_show_event);
	listen<&on_main_notifications_changed_listener>(Main::on_main_notifications_changed_event);
	listen<&on_main_session_changed_listener>(Main::on_main_session_changed_event);
	listen<&on_game_notifications_processed_listener>(
	    NotificationManager::on_game_notifications_processed_event);
	listen<&on_push_notification_processed_listener>(
	    NotificationManager::on_push_notification_processed_event);
	listen<&on_popup_game_social_achievements_listener>(
	    PopupGameSocial::on_popup_game_social_achievements_event);
	listen<&on_popup_game_social_leaderboards_listener>(
	    PopupGameSocial::on_popup_game_social_leaderboards_event);
	listen<&on_facebook_requests_accepted_listener>(ScreenFacebookInbox::on_facebook_requests_accepted_event);
	// The event belongs to the class UIBase, not to one piece, so a single registration covers
	// clicks from different pieces. The piece concerned arrives as an argument.
	listen<&on_offerwall_click_listener>(UIBase::on_offerwall_click_event);
	listen<&on_watch_video_click_listener>(UIBase::on_watch_video_click_event);
}

} // namespace game
