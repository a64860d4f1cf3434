// The player's Facebook login, friends, pictures, app requests, invites and feed posts.
#pragma once

#include "engine/core/event.h"
#include "framework/accounts/qv_cloud_data_handler.h"
#include "framework/runtime/lifecycle/coroutine_behaviour.h"
#include "framework/social/facebook/qv_facebook_friend.h"
#include "framework/social/facebook/qv_facebook_request.h"

#include <memory>
#include <string>
#include <vector>

namespace hadrix {

class FacebookPostData;

// The only caller of platform::FacebookModule. The game ships without a module, so the player is never logged
// in, the lists stay empty, a login fails after one second, and requests, invites and posts raise their
// failure event before the call returns. Main thread only.
class QVFacebookManager : public CoroutineBehaviour {
	COMPONENT(QVFacebookManager, CoroutineBehaviour)
	FIELDS(READ_PERMISSIONS, m_request_check_time_secs, m_load_app_requests, m_post_app_request_data_to_cloud,
	       m_use_hi_res_pic_for_user, m_use_hi_res_pic_for_friends, m_default_user_picture)

	using Ids = std::vector<std::string>;
	using FriendPtr = std::shared_ptr<QVFacebookFriend>;
	using FriendList = std::vector<FriendPtr>;
	using RequestList = std::vector<std::shared_ptr<QVFacebookRequest>>;

	static constexpr const char* APP_REQUEST_TYPE_KEY = "AppRequestType";
	static constexpr const char* DEFAULT_APP_REQUEST_TYPE = "DefaultAppRequest";
	static constexpr const char* APP_INVITE_REQUEST_TYPE = "AppInvite";
	static constexpr int32_t MAX_PICTURE_DOWNLOADS = 5; // at the same time

	static QVFacebookManager& Instance(); // on the object "QVFacebook", which survives scene changes
	static void initialize(bool enable_logging);
	static bool IsInitialized() { return Instance().m_is_initialized; }

	// ---- The login
	static void login(); // ends in on_login_complete_event or on_login_failed_event
	static void logout();
	static bool IsLoggedIn() { return Instance().m_current_user != nullptr; }
	static FriendPtr CurrentUser() { return Instance().m_current_user; } // null while logged out
	static std::string UserID();
	static const std::string& SessionToken() { return Instance().m_session_token; }

	// ---- Friends who play
	static const FriendList& Friends() { return Instance().m_friends; }
	static bool FriendsLoaded() { return Instance().m_are_friends_loaded; }
	static Ids FriendIds();
	static FriendPtr get_friend(const std::string& user_id);      // null for an unknown id
	static FriendPtr create_friend(const engine::ValueMap* user); // null while logged out
	static FriendList get_friends_sorted_by_name();
	static FriendList get_friends_sorted_by_last_play_time(); // the latest first
	static void on_data_loaded_listener() { on_fb_data_loaded_event(); }

	// ---- Pictures. Callers watch the friend's PictureLoaded().
	static const std::string& DefaultUserImage() { return Instance().m_default_user_picture; }
	static void load_friend_picture(const FriendPtr& user);
	static void cancel_load_friend_picture_request(const FriendPtr& user); // unless its download has begun

	// ---- App requests, invites and posts
	static const RequestList& Requests() { return Instance().m_unprocessed_requests; }
	static bool AreRequestsPending() { return !Requests().empty(); }
	// Pass false for requests that the player accepted, true for those that are thrown away.
	static void delete_app_request(RequestList requests, bool discard_requests);
	static void send_app_request(const std::string& message, const std::string& title,
	                             const std::string& app_request_type, const engine::ValueMap& data,
	                             const Ids& friend_ids);
	static void show_app_invite_request(const std::string& message, const std::string& title,
	                                    const std::string& app_request_type, const engine::ValueMap& data);
	static void post_to_feed(const FacebookPostData& feed_post);

	// ---- Events
	using FailedEvent = engine::Event<const std::string& /*message*/>;
	static inline engine::Event<> on_initialize_complete_event;
	static inline engine::Event<> on_fb_data_loaded_event;
	static inline engine::Event<> on_login_attempt_event;
	static inline engine::Event<> on_login_complete_event;
	static inline FailedEvent on_login_failed_event;
	static inline engine::Event<> on_logout_complete_event;
	static inline engine::Event<const FriendPtr&> on_current_user_updated_event;
	static inline engine::Event<const FriendPtr&> on_friend_loaded_event;
	static inline engine::Event<> on_friends_loaded_event;
	static inline engine::Event<const RequestList&> on_requests_loaded_event;
	static inline engine::Event<> on_feed_post_successful_event;
	static inline FailedEvent on_feed_post_failed_event;
	static inline engine::Event<const Ids& /*friend_ids*/, const std::string& /*request_type*/>
	    on_app_request_completed_event;
	static inline FailedEvent on_app_request_failed_event;
	static inline engine::Event<const Ids& /*friend_ids*/, const std::string& /*request_id*/>
	    on_app_invite_completed_event;
	static inline FailedEvent on_app_invite_failed_event;

	// ---- Events reserved for a module that shows dialogs of its own and posts its tallies to the cloud
	static inline engine::Event<> on_fb_gaining_focus_event;
	static inline engine::Event<> on_fb_losing_focus_event;
	static inline engine::Event<> on_app_requests_sent_data_post_success_event;
	static inline FailedEvent on_app_requests_sent_data_post_failed_event;
	static inline engine::Event<> on_app_requests_accepted_data_post_success_event;
	static inline FailedEvent on_app_requests_accepted_data_post_failed_event;
	static inline engine::Event<> on_friends_invited_data_post_success_event;
	static inline FailedEvent on_friends_invited_data_post_failed_event;

private:
	engine::Routine on_login_complete(std::string error, std::string access_token, engine::ValueMap user);
	static void load_friends();
	static void watch_requests();
	static void start_picture_downloads();

	static inline engine::Ref<QVFacebookManager> s_instance;
	// The kinds of cloud user data that a module loads for each friend.
	using DataType = QVCloudDataHandler::UserDataTypes;
	static constexpr DataType s_requested_user_data_types[] = {
	    DataType::FriendsInvited,        DataType::TotalAppRequestsAccepted,
	    DataType::TotalAppRequestsSent,  DataType::RecentAppRequestsAccepted,
	    DataType::RecentAppRequestsSent, DataType::LastPlayedTime};

	// ---- Settings; most are meant for a module
	std::vector<std::string> READ_PERMISSIONS{"user_friends"};
	int32_t m_request_check_time_secs = 120;
	bool m_load_app_requests = true;
	bool m_post_app_request_data_to_cloud = true;
	bool m_use_hi_res_pic_for_user = true;
	bool m_use_hi_res_pic_for_friends = true;
	std::string m_default_user_picture;

	bool m_is_initialized = false;
	FriendPtr m_current_user;
	std::string m_session_token;
	FriendList m_friends;
	bool m_are_friends_loaded = false;
	int32_t m_num_load_friend_attempts = 0; // since the login
	FriendList m_picture_queue;
	int32_t m_current_free_calls = MAX_PICTURE_DOWNLOADS;
	RequestList m_unprocessed_requests;
	bool m_app_requests_started = false;  // the module reports received requests
	bool m_requests_call_pending = false; // its first report has not come yet
};

} // namespace hadrix
