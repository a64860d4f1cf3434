// Plugin interface for the Facebook module. The game ships without one.
#pragma once

#include "engine/core/function.h"
#include "engine/values/value.h"
#include "platform/plugin.h"

#include <string>
#include <vector>

namespace platform {

// Callbacks run on the main thread, possibly before the call returns. An empty error means success. The
// desktop implementation stands for the missing module: it fails with NOT_INSTALLED and loads nothing.
class FacebookModule : public Plugin<FacebookModule> {
public:
	static constexpr const char* NOT_INSTALLED = "Facebook Module Not Installed";
	static std::unique_ptr<FacebookModule> make_desktop();

	using Ids = std::vector<std::string>;
	struct Login {
		std::string error;
		std::string access_token;
		engine::ValueMap user; // "id", "name", "first_name", "last_name", "picture"
	};
	struct Friend {
		engine::ValueMap user;
		engine::ValueMap user_data; // the friend's cloud user data, keyed by its kinds
	};
	struct AppRequest {
		std::string message;
		std::string title;
		engine::ValueMap data; // reaches the receiver as JSON text under "data"
		Ids friend_ids;        // empty for an invite, whose receivers the player picks in the module
	};
	struct Sent {
		std::string error;
		std::string request_id;
		Ids friend_ids;
	};
	struct Picture {
		std::string error;
		std::string name; // of a picture that a UITexture can show
	};
	template<class T> using Reply = std::function<void(const T&)>;

	virtual void login(const std::vector<std::string>& permissions, Reply<Login> reply) = 0;
	virtual void logout() {}
	virtual void load_friends(Reply<std::vector<Friend>> /*reply*/) {}
	virtual void load_picture(const std::string& url, Reply<Picture> reply) = 0;

	// Until the logout, replies with all received requests whenever new ones arrive. Each is a map of "id",
	// "message", "from" (a user) and "data".
	virtual void watch_app_requests(Reply<std::vector<engine::ValueMap>> /*reply*/) {}
	virtual void delete_app_requests(const Ids& /*request_ids*/, bool /*is_discarded*/) {}
	virtual void send_app_request(const AppRequest& request, Reply<Sent> reply) = 0;
	virtual void show_app_invite(const AppRequest& invite, Reply<Sent> reply) = 0;
	// `post` holds "name", "caption", "description", "link" and "picture". Replies with the error.
	virtual void post_to_feed(const engine::ValueMap& post, Reply<std::string> reply) = 0;
};

} // namespace platform
