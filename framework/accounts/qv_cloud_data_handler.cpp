/*
 * Fetches user data and sends posts through request objects that report back to static listeners.
 * A load runs from load_data to its finish listener, which stores the reply in s_data or starts a
 * delayed retry. Posts pass through s_data_post_queue, and s_post_process_busy stays set from the
 * first send until the post succeeds or gives up, so the next one waits. initialize adds the
 * connection listener that sends posts queued while offline.
 */
#include "framework/accounts/qv_cloud_data_handler.h"

#include "framework/accounts/social_api_loads.h"
#include "framework/accounts/social_api_posts.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/services/session/network_state_manager.h"

#include <algorithm>

namespace hadrix {

using engine::ValueMap;

// Returns false if the request's retries are used up, or another retry of this kind began in the same second.
template<class Request>
static bool start_retry(Request& request, const char* prefix,
                        engine::Routine (*retry)(std::shared_ptr<Request>))
{
	static const char s_owner = 0; // only its address is used
	// With MaxRetries at 3, attempt counts 1 to 3 may start a retry and 4 gives up.
	if (request.AttemptCount > request.MaxRetries) return false;
	// The coroutine gets a shared_ptr made from the request itself, which keeps the request alive
	// through the delay.
	return CoroutineManager::Instance().start_coroutine(
	    &s_owner, prefix + engine::Date::utc_now().text("HH:mm:ss"),
	    retry(std::static_pointer_cast<Request>(request.shared_from_this())));
}

void QVCloudDataHandler::initialize(const std::string& /*advertiser_id*/)
{
	// Removed first, so that calling initialize again does not subscribe the listener twice.
	NetworkStateManager::OnConnectedEvent.remove<&on_network_connected_changed_listener>();
	NetworkStateManager::OnConnectedEvent.add<&on_network_connected_changed_listener>();
	// The game calls this once it is connected, so the event that an earlier post waits for has passed.
	on_network_connected_changed_listener(NetworkStateManager::isConnected());
}

// ---- Loading

void QVCloudDataHandler::add_requested_user_data_types(std::span<const UserDataTypes> data_types)
{
	// A name is stored once, even if the span repeats a type.
	for (const UserDataTypes type : data_types)
		if (std::ranges::count(s_requested_data_type_names, engine::name_of(type)) == 0)
			s_requested_data_type_names.emplace_back(engine::name_of(type));
}

void QVCloudDataHandler::remove_requested_user_data_types(std::span<const UserDataTypes> data_types)
{
	for (const UserDataTypes type : data_types)
		std::erase(s_requested_data_type_names, engine::name_of(type));
}

void QVCloudDataHandler::load_data(const std::string& main_user_id,
                                   const std::optional<ValueMap>& secondary_user_ids,
                                   const std::optional<std::vector<std::string>>& friend_ids)
{
	// Cleared ahead of the checks, so a refused call also hides the data of an earlier load until
	// a load succeeds.
	s_is_data_loaded = false;
	if (s_get_process_busy) return invoke_load_data_failed_event("System currently busy");
	if (!NetworkStateManager::isConnected()) return invoke_load_data_failed_event("No internet");
	if (main_user_id.empty()) return invoke_load_data_failed_event("Main user id was missing");
	// A missing friend list and an empty one both pass, but a single empty id refuses the whole
	// load.
	if (friend_ids && std::ranges::count(*friend_ids, "") > 0)
		return invoke_load_data_failed_event("User id array was invalid");

	s_get_process_busy = true;
	const auto request =
	    std::make_shared<GetData>(main_user_id, secondary_user_ids, friend_ids, s_requested_data_type_names);
	request->on_call_finished_event.add(&on_load_data_finished_listener);
	request->MaxRetries = MAX_LOAD_RETRIES;
	request->send();
}

void QVCloudDataHandler::on_load_data_finished_listener(QVServerRelay& relay)
{
	// Released before the events, so a listener may call load_data from inside its handler.
	s_get_process_busy = false;
	GetData* const request = dynamic_cast<GetData*>(&relay);
	if (!request) return invoke_load_data_failed_event("GetData not received from server");
	// A failure that gets a retry raises no event; listeners hear of it only if the retries run
	// out or none can be started.
	if (request->IsSuccess()) {
		s_data = request->ReturnedData;
		invoke_load_data_success_event();
	} else if (!start_retry(*request, "RetryDataLoad ", &retry_data_load)) {
		invoke_load_data_failed_event(request->ErrorText());
	}
}

engine::Routine QVCloudDataHandler::retry_data_load(std::shared_ptr<GetData> data_form)
{
	if (!data_form) co_return invoke_load_data_failed_event("Retry failed with invalid data_form");
	co_await engine::after(RETRY_DELAY_SECONDS);
	// The finish listener from load_data is still on the request, so the result of this send
	// arrives there too.
	data_form->send();
}

void QVCloudDataHandler::invoke_load_data_success_event()
{
	// Set before the event, because get_all_data returns null to the listeners while the flag is
	// false.
	s_is_data_loaded = true;
	OnDataLoadedEvent();
}

// The pointer leads into s_data, which the next successful load overwrites, so callers should not
// keep it.
const ValueMap* QVCloudDataHandler::get_all_data() { return s_is_data_loaded && s_data ? &*s_data : nullptr; }

const ValueMap* QVCloudDataHandler::get_user_data()
{
	// The result is also null if the reply has no such entry or the entry is not a map.
	const engine::Value* const users = get_all_data() ? get_all_data()->find(USER_DATA_KEY) : nullptr;
	return users ? users->get_if<ValueMap>() : nullptr;
}

// ---- Posting

void QVCloudDataHandler::post_user_data(std::shared_ptr<PostUserData> post_form)
{
	if (!post_form) return invoke_post_player_data_failed_event("Post was empty");
	if (post_form->PlayerId.empty()) return invoke_post_player_data_failed_event("Data Post had no user id");
	if (!post_form->UserData) return invoke_post_player_data_failed_event("Post had no data");
	// Queued even if it can go out at once, so that posts keep the order of the calls.
	s_data_post_queue.push_back(std::move(post_form));
	if (NetworkStateManager::isConnected() && !s_post_process_busy) start_next_post();
}

void QVCloudDataHandler::start_next_post()
{
	// With an empty queue the flag has to end up false, or later posts would wait for a post that
	// does not exist.
	s_post_process_busy = false;
	if (s_data_post_queue.empty()) return;
	const std::shared_ptr<PostUserData> next = std::move(s_data_post_queue.front());
	// Taken off the queue before the send, because a send that finishes at once leads back here
	// and must find the following post in front.
	s_data_post_queue.pop_front();
	start_data_post(next);
}

void QVCloudDataHandler::start_data_post(const std::shared_ptr<PostUserData>& post_form)
{
	s_post_process_busy = true;
	post_form->on_call_finished_event.add(&on_post_player_data_finished_listener);
	post_form->send();
}

void QVCloudDataHandler::on_post_player_data_finished_listener(QVServerRelay& relay)
{
	PostUserData* const post = dynamic_cast<PostUserData*>(&relay);
	if (!post) return invoke_post_player_data_failed_event("PostUserData not received from server");
	// A retry returns without start_next_post and leaves the busy flag set, so later posts stay
	// behind this one. Posts made by listeners of the two events are only queued, and the call at
	// the end picks them up.
	if (post->IsSuccess())
		invoke_post_player_data_success_event();
	else if (start_retry(*post, "RetryDataPost ", &retry_data_post))
		return;
	else
		invoke_post_player_data_failed_event(post->ErrorText());
	start_next_post();
}

engine::Routine QVCloudDataHandler::retry_data_post(std::shared_ptr<PostUserData> post_form)
{
	if (!post_form) co_return;
	co_await engine::after(RETRY_DELAY_SECONDS);
	// Sent directly, since start_data_post would add the finish listener a second time.
	post_form->send();
}

void QVCloudDataHandler::on_network_connected_changed_listener(bool is_connected)
{
	// Losing the connection does nothing here; a post under way runs on to its own result.
	if (is_connected && !s_post_process_busy) start_next_post();
}

} // namespace hadrix
