/*
 * Runs the player's Facebook session through the platform module, whose answers arrive in
 * callbacks. A successful login stores the token and the user, raises its events and loads the
 * friends; their arrival in turn starts the watch for app requests. An answer may come after a
 * logout, so the callbacks that fill the friend and request lists check IsLoggedIn() first.
 * Session state sits on the one instance while the events are static, and it is written before the
 * event that announces it, so listeners can read it back.
 */
#include "framework/social/facebook/qv_facebook_manager.h"

#include "engine/content/templates.h"
#include "framework/runtime/scene/persistent_object.h"
#include "framework/social/facebook/facebook_post_data.h"
#include "platform/facebook/facebook_module.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace hadrix {

using engine::ValueMap;
using Module = platform::FacebookModule;

static constexpr const char* OBJECT_NAME = "QVFacebook";
static constexpr double LOGIN_DELAY = 1; // seconds

QVFacebookManager& QVFacebookManager::Instance()
{
	if (s_instance) return *s_instance;
	// The template is instantiated only if the scene root has no object of this name and the
	// template exists. In either case persistent_component() is then asked for the component under
	// the same name.
	engine::SceneObject& root = engine::Loop::current().root();
	if (!root.find(OBJECT_NAME) && engine::Templates::exists(OBJECT_NAME))
		engine::Templates::instantiate(OBJECT_NAME, root).set_active(true);
	return persistent_component(s_instance, OBJECT_NAME);
}

void QVFacebookManager::initialize(bool /*enable_logging*/)
{
	// exchange() returns the old flag, so the event is raised by the first call and not by later
	// ones.
	if (!std::exchange(Instance().m_is_initialized, true)) on_initialize_complete_event();
}

// ---- The login

void QVFacebookManager::login()
{
	on_login_attempt_event();
	Module::instance().login(Instance().READ_PERMISSIONS, [](const Module::Login& login) {
		// The outcome is passed on by value: the routine keeps its own copies of the parameters,
		// which it still needs after the delay, when the module's Login object may be gone.
		Instance().start_routine(Instance().on_login_complete(login.error, login.access_token, login.user));
	});
}

// The delay lets the caller's popup open and subscribe before it hears the outcome.
engine::Routine QVFacebookManager::on_login_complete(std::string error, std::string access_token,
                                                     ValueMap user)
{
	co_await engine::after(LOGIN_DELAY);
	if (!error.empty()) {
		on_login_failed_event(error);
		co_return;
	}
	// The token and the user are in place before the events, so IsLoggedIn() and SessionToken()
	// already hold for their listeners. load_friends() has to come after the user is set, because
	// its callback drops the answer while nobody is logged in.
	m_session_token = std::move(access_token);
	m_current_user = std::make_shared<QVFacebookFriend>(&user);
	on_current_user_updated_event(CurrentUser());
	on_login_complete_event();
	load_friends();
}

// Clears what the session gathered, then raises the event, so listeners find the logged-out state.
// Resetting m_app_requests_started lets the next login start a new watch. m_current_free_calls is
// left alone, because running downloads hand back their own slots when they end.
void QVFacebookManager::logout()
{
	Module::instance().logout();
	QVFacebookManager& self = Instance();
	self.m_current_user = nullptr;
	self.m_session_token.clear();
	self.m_friends.clear();
	self.m_are_friends_loaded = false;
	self.m_num_load_friend_attempts = 0;
	self.m_picture_queue.clear();
	self.m_unprocessed_requests.clear();
	self.m_app_requests_started = false;
	self.m_requests_call_pending = false;
	on_logout_complete_event();
}

std::string QVFacebookManager::UserID() { return IsLoggedIn() ? CurrentUser()->Id : std::string(); }

// ---- Friends

void QVFacebookManager::load_friends()
{
	++Instance().m_num_load_friend_attempts;
	Module::instance().load_friends([](const std::vector<Module::Friend>& loaded) {
		if (!IsLoggedIn()) return;
		FriendList friends;
		for (const Module::Friend& entry : loaded) {
			// create_friend() returns null only for a null user or while logged out. Both are
			// ruled out here, so the new entry can be dereferenced on the next line.
			friends.push_back(create_friend(&entry.user));
			if (!entry.user_data.empty()) friends.back()->load_user_data(entry.user_data);
		}
		Instance().m_friends = friends;
		Instance().m_are_friends_loaded = true;
		// The loop walks the local list, so a listener that logs out and thereby clears m_friends
		// does not disturb it.
		for (const FriendPtr& user : friends) on_friend_loaded_event(user);
		on_friends_loaded_event();
		watch_requests(); // only now can their senders be matched with the friends
	});
}

QVFacebookManager::Ids QVFacebookManager::FriendIds()
{
	Ids ids;
	for (const FriendPtr& user : Friends()) ids.push_back(user->Id);
	return ids;
}

QVFacebookManager::FriendPtr QVFacebookManager::get_friend(const std::string& user_id)
{
	// A linear search by the Id member; an empty list gives end() and so null.
	const auto found = std::ranges::find(Friends(), user_id, &QVFacebookFriend::Id);
	return found != Friends().end() ? *found : nullptr;
}

QVFacebookManager::FriendPtr QVFacebookManager::create_friend(const ValueMap* user)
{
	return user && IsLoggedIn() ? std::make_shared<QVFacebookFriend>(user) : nullptr;
}

QVFacebookManager::FriendList QVFacebookManager::get_friends_sorted_by_name()
{
	FriendList friends = Friends();
	// Sorts a copy, so the order of Friends() stays as loaded. Friends with equal names keep that
	// order among themselves.
	std::ranges::stable_sort(friends, std::less(), &QVFacebookFriend::FullName);
	return friends;
}

QVFacebookManager::FriendList QVFacebookManager::get_friends_sorted_by_last_play_time()
{
	FriendList friends = Friends();
	// With times 30, 10 and 30 the two friends at 30 come first, in their loaded order, and the
	// one at 10 last.
	std::ranges::stable_sort(friends, std::greater(), &QVFacebookFriend::LastPlayedTime);
	return friends;
}

// ---- Pictures

void QVFacebookManager::load_friend_picture(const FriendPtr& user)
{
	// Loader marks a running download. Together with the queue search below it keeps one record
	// from being fetched twice at a time. The search compares pointers, so two records of the same
	// person count as different.
	if (!IsLoggedIn() || !user || user->PictureLoaded() || user->Loader) return;
	FriendList& queue = Instance().m_picture_queue;
	if (std::ranges::find(queue, user) == queue.end()) queue.push_back(user);
	start_picture_downloads();
}

void QVFacebookManager::cancel_load_friend_picture_request(const FriendPtr& user)
{
	// A record leaves the queue when its download starts, so one that is already loading is not
	// found here and runs on.
	std::erase(Instance().m_picture_queue, user);
}

// Starts downloads while there are both free slots and waiting records. With 5 free slots and 7
// records, five start and two wait; each finished download frees a slot and calls this method
// again, which starts the next.
void QVFacebookManager::start_picture_downloads()
{
	QVFacebookManager& self = Instance();
	while (self.m_current_free_calls > 0 && !self.m_picture_queue.empty()) {
		const FriendPtr user = self.m_picture_queue.front();
		// The record leaves the queue and takes its slot before the module is called, so a
		// callback that runs inside load_picture() finds both up to date. The loop condition reads
		// them afresh on each turn.
		self.m_picture_queue.erase(self.m_picture_queue.begin());
		--self.m_current_free_calls;
		user->Loader = true;
		// The captured pointer keeps the record alive until the answer comes, even if a logout has
		// cleared the lists.
		Module::instance().load_picture(user->PictureURL, [user](const Module::Picture& picture) {
			// The slot and the Loader flag are given back before the record hears the outcome, so
			// a new request made from there is not refused as already running.
			++Instance().m_current_free_calls;
			user->Loader = false;
			if (picture.error.empty())
				user->set_Picture(picture.name);
			else
				user->fail_picture_load(picture.error);
			start_picture_downloads();
		});
	}
}

// ---- App requests, invites and posts

void QVFacebookManager::watch_requests()
{
	QVFacebookManager& self = Instance();
	// The setting is tested first, so the watch is not marked as started while the setting is off.
	// Otherwise exchange() lets one start through until logout() resets the flag.
	if (!self.m_load_app_requests || std::exchange(self.m_app_requests_started, true)) return;
	self.m_requests_call_pending = true;
	Module::instance().watch_app_requests([](const std::vector<ValueMap>& received) {
		if (!IsLoggedIn()) return;
		RequestList requests;
		for (const ValueMap& request : received)
			requests.push_back(std::make_shared<QVFacebookRequest>(&request));
		Instance().m_requests_call_pending = false;
		// Each report replaces the whole list instead of adding to it.
		Instance().m_unprocessed_requests = requests;
		on_requests_loaded_event(requests);
	});
}

// Requests are matched by id, because the records may have been loaded anew since the caller took them.
void QVFacebookManager::delete_app_request(RequestList requests, bool discard_requests)
{
	Ids ids;
	for (const auto& request : requests)
		if (request) ids.push_back(request->RequestId);
	// If the list was empty or held only nulls, neither the local list nor the module is touched.
	if (ids.empty()) return;
	// The local records go at once, without waiting for the module to confirm the deletion.
	std::erase_if(Instance().m_unprocessed_requests, [&](const auto& request) {
		return std::ranges::find(ids, request->RequestId) != ids.end();
	});
	Module::instance().delete_app_requests(ids, discard_requests);
}

static ValueMap with_request_type(ValueMap data, const std::string& app_request_type)
{
	// Works on its own copy, so the caller's map does not gain the key.
	// QVFacebookRequest::load_request() reads the type back under the same key.
	data.set(QVFacebookManager::APP_REQUEST_TYPE_KEY, app_request_type);
	return data;
}

void QVFacebookManager::send_app_request(const std::string& message, const std::string& title,
                                         const std::string& app_request_type, const ValueMap& data,
                                         const Ids& friend_ids)
{
	const Module::AppRequest request{message, title, with_request_type(data, app_request_type), friend_ids};
	// The type is captured by copy, because the caller's string may be gone when the answer
	// arrives.
	Module::instance().send_app_request(request, [app_request_type](const Module::Sent& sent) {
		if (!sent.error.empty()) return on_app_request_failed_event(sent.error);
		on_app_request_completed_event(sent.friend_ids, app_request_type);
	});
}

void QVFacebookManager::show_app_invite_request(const std::string& message, const std::string& title,
                                                const std::string& app_request_type, const ValueMap& data)
{
	// The invite names no recipients. The friend ids in the completed event come from the module's
	// answer, and the request id is passed with them instead of the type.
	const Module::AppRequest invite{message, title, with_request_type(data, app_request_type), {}};
	Module::instance().show_app_invite(invite, [](const Module::Sent& sent) {
		if (!sent.error.empty()) return on_app_invite_failed_event(sent.error);
		on_app_invite_completed_event(sent.friend_ids, sent.request_id);
	});
}

void QVFacebookManager::post_to_feed(const FacebookPostData& feed_post)
{
	const ValueMap post{{"name", feed_post.PostName},
	                    {"caption", feed_post.PostCaption},
	                    {"description", feed_post.PostDescription},
	                    {"link", feed_post.PostURL},
	                    {"picture", feed_post.PostPictureURL}};
	Module::instance().post_to_feed(post, [](const std::string& error) {
		if (!error.empty()) return on_feed_post_failed_event(error);
		on_feed_post_successful_event();
	});
}

} // namespace hadrix
