/*
 * Plays the Facebook service from public fields that a test sets, and keeps the requests, invites
 * and posts it is given in others. Replies go through answer(), which queues them for the main
 * thread with their own copy of the result, so later changes to the script don't alter a reply
 * already queued. Received requests wait in m_requests until delete_app_requests() removes them,
 * and the watcher is sent the whole list each time.
 */
#include "platform/facebook/scripted_facebook_module.h"

#include "engine/core/main_thread.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace platform {

using engine::ValueMap;

// A picture's address is simply the name of a sprite.
static ValueMap make_user(const std::string& id, const std::string& first_name, const std::string& last_name,
                          const std::string& picture)
{
	return {{"id", id},
	        {"name", first_name + " " + last_name},
	        {"first_name", first_name},
	        {"last_name", last_name},
	        {"picture", picture}};
}

ScriptedFacebookModule& ScriptedFacebookModule::install()
{
	// Must come before instance(), which then returns the object just made and so makes the cast
	// valid.
	set_instance(std::make_unique<ScriptedFacebookModule>());
	return static_cast<ScriptedFacebookModule&>(instance());
}

std::string ScriptedFacebookModule::friend_id(int32_t index) { return std::to_string(1000 + index); }

void ScriptedFacebookModule::add_friends(int32_t count)
{
	// The lengths of the lists share no factor, so that names repeat only after 143 friends.
	static constexpr const char* FIRST_NAMES[] = {"Mara",  "Jonas", "Priya", "Tom",  "Elif",
	                                              "Noor",  "Kenji", "Lucia", "Owen", "Sanna",
	                                              "Diego", "Wanda", "Ravi"};
	static constexpr const char* LAST_NAMES[] = {"Holt",   "Okafor",   "Lindqvist", "Marsh",
	                                             "Tanaka", "Ferreira", "Quill",     "Novak",
	                                             "Abara",  "Wren",     "Castell"};
	static constexpr const char* PICTURES[] = {"lion", "penguin", "parrot", "monkey",
	                                           "bear", "giraffe", "wolf"};
	for (int32_t i = 0; i < count; ++i) {
		// Counts from the list and not from i, so a second call goes on where the first stopped.
		// After 13 friends the next has index 13: id "1013", first name 13 % 13 = 0, last name 13
		// % 11 = 2 and picture 13 % 7 = 6, which is Mara Lindqvist with the wolf.
		const size_t index = friends.size();
		friends.push_back(
		    {make_user(friend_id(int32_t(index)), FIRST_NAMES[index % std::size(FIRST_NAMES)],
		               LAST_NAMES[index % std::size(LAST_NAMES)], PICTURES[index % std::size(PICTURES)]),
		     {}});
	}
}

// Received requests, sent requests and invites share this counter, so their ids never collide. The
// first is "request_1".
std::string ScriptedFacebookModule::next_request_id()
{
	return "request_" + std::to_string(++m_num_request_ids);
}

std::string ScriptedFacebookModule::receive_request(int32_t friend_index, const std::string& request_type)
{
	const std::string id = next_request_id();
	// at() throws std::out_of_range if there is no such friend. The type is put into the JSON text
	// as it is, so it must not need escaping.
	m_requests.push_back({{"id", id},
	                      {"from", friends.at(size_t(friend_index)).user},
	                      {"data", "{\"AppRequestType\":\"" + request_type + "\"}"}});
	// After a logout there is no watcher; the request then waits in the list for the next
	// watch_app_requests().
	if (m_requests_watcher) answer(m_requests_watcher, m_requests);
	return id;
}

template<class T> void ScriptedFacebookModule::answer(Reply<T> reply, T result) const
{
	// A reply dropped here is lost: clearing is_silent later does not bring it back.
	if (is_silent) return;
	engine::call_on_main_thread([reply = std::move(reply), result = std::move(result)] { reply(result); });
}

void ScriptedFacebookModule::login(const std::vector<std::string>&, Reply<Login> reply)
{
	// The token and the user are filled in even when the error is set, so the receiver must look
	// at the error first.
	answer(std::move(reply), Login{error, "scripted", make_user("999", "Robin", "Ashby", "tiger")});
}

void ScriptedFacebookModule::load_friends(Reply<std::vector<Friend>> reply)
{
	answer(std::move(reply), friends);
}

void ScriptedFacebookModule::load_picture(const std::string& url, Reply<Picture> reply)
{
	++num_picture_loads;
	// The url comes back as the picture's name, because the users made here have sprite names as
	// addresses.
	answer(std::move(reply), Picture{error, url});
}

void ScriptedFacebookModule::watch_app_requests(Reply<std::vector<ValueMap>> reply)
{
	m_requests_watcher = std::move(reply);
	// Replies even if no request is waiting, with an empty list.
	answer(m_requests_watcher, m_requests);
}

void ScriptedFacebookModule::delete_app_requests(const Ids& request_ids, bool is_discarded)
{
	Ids& record = is_discarded ? discarded_request_ids : accepted_request_ids;
	record.insert(record.end(), request_ids.begin(), request_ids.end());
	// Each request has an "id" from receive_request(), so find() can be dereferenced. The watcher
	// is not told of the removal.
	std::erase_if(m_requests, [&](const ValueMap& request) {
		return std::ranges::find(request_ids, request.find("id")->text()) != request_ids.end();
	});
}

void ScriptedFacebookModule::send_app_request(const AppRequest& request, Reply<Sent> reply)
{
	sent_requests.push_back(request);
	answer(std::move(reply), Sent{error, next_request_id(), request.friend_ids});
}

void ScriptedFacebookModule::show_app_invite(const AppRequest& invite, Reply<Sent> reply)
{
	shown_invites.push_back(invite);
	// The receivers come from the script's invitees, not from the invite itself.
	answer(std::move(reply), Sent{error, next_request_id(), invitees});
}

void ScriptedFacebookModule::post_to_feed(const ValueMap& post, Reply<std::string> reply)
{
	posts.push_back(post);
	answer(std::move(reply), error);
}

} // namespace platform
