// A Facebook module with made-up friends, for tests and screenshots. The game never installs it.
#pragma once

#include "platform/facebook/facebook_module.h"

#include <string>
#include <vector>

namespace platform {

// Replies in the next frame and records what it was asked to do.
class ScriptedFacebookModule : public FacebookModule {
public:
	static ScriptedFacebookModule& install(); // replaces the current module with a new scripted one

	// ---- The script
	void add_friends(int32_t count); // named and pictured in turn from a fixed list
	static std::string friend_id(int32_t index);
	// Delivers a request of that type from one of the friends, and returns the request's id.
	std::string receive_request(int32_t friend_index, const std::string& request_type);

	std::vector<Friend> friends;
	Ids invitees;           // whom the player picks in the invite dialog
	std::string error;      // if set, logins, sends, posts and pictures fail with it
	bool is_silent = false; // if set, calls are recorded but never answered

	// ---- The record
	std::vector<AppRequest> sent_requests;
	std::vector<AppRequest> shown_invites;
	std::vector<engine::ValueMap> posts;
	Ids accepted_request_ids;
	Ids discarded_request_ids;
	int32_t num_picture_loads = 0;

	void login(const std::vector<std::string>& permissions, Reply<Login> reply) override;
	void logout() override { m_requests_watcher = nullptr; }
	void load_friends(Reply<std::vector<Friend>> reply) override;
	void load_picture(const std::string& url, Reply<Picture> reply) override;
	void watch_app_requests(Reply<std::vector<engine::ValueMap>> reply) override;
	void delete_app_requests(const Ids& request_ids, bool is_discarded) override;
	void send_app_request(const AppRequest& request, Reply<Sent> reply) override;
	void show_app_invite(const AppRequest& invite, Reply<Sent> reply) override;
	void post_to_feed(const engine::ValueMap& post, Reply<std::string> reply) override;

private:
	template<class T> void answer(Reply<T> reply, T result) const;
	std::string next_request_id();

	std::vector<engine::ValueMap> m_requests;
	Reply<std::vector<engine::ValueMap>> m_requests_watcher;
	int32_t m_num_request_ids = 0;
};

} // namespace platform
