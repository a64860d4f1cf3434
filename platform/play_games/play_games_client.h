// Plugin interfaces for the game platform: its client, and the check that its services are installed.
#pragma once

#include "engine/core/function.h"
#include "platform/plugin.h"

#include <optional>
#include <string>
#include <vector>

namespace platform {

// Every callback runs once, on the main thread.
class PlayGamesClient : public Plugin<PlayGamesClient> {
public:
	enum class Mode { ServerAuthCode, IdToken, SavedGames };
	struct Configuration {
		Mode mode = Mode::ServerAuthCode;
		std::string oauth_scope = {}; // for IdToken
		bool force_refresh = false;   // for ServerAuthCode
	};
	struct Profile {
		std::string id;
		std::string user_name;
		std::string picture = {}; // a sprite name; empty if the user has none
	};

	static std::unique_ptr<PlayGamesClient> make_desktop();

	virtual void initialize(const Configuration& configuration) = 0;
	virtual void set_debug_logging(bool is_enabled) = 0;
	virtual void activate() = 0; // makes this the service that show_achievements() opens
	virtual void show_achievements() = 0;

	virtual bool is_authenticated() = 0;
	// A silent attempt shows the player nothing.
	virtual void authenticate(std::function<void(bool is_success)> callback, bool is_silent) = 0;
	virtual void sign_out() = 0;

	virtual std::optional<Profile> local_user() = 0; // nullopt while signed out
	virtual std::string user_display_name() = 0;
	virtual void load_friends(std::function<void(bool is_success)> callback) = 0;
	virtual std::vector<Profile> friends() = 0; // the result of the last load_friends()

	virtual std::string get_id_token() = 0;
	// The callback receives a code that can be used once, or an empty string on failure.
	virtual void get_another_server_auth_code(bool reauthenticate,
	                                          std::function<void(const std::string&)> callback) = 0;
};

class GooglePlayServicesActivityListener : public Plugin<GooglePlayServicesActivityListener> {
public:
	static std::unique_ptr<GooglePlayServicesActivityListener> make_desktop();

	virtual bool is_google_play_available() = 0;
	virtual bool has_user_declined_install() = 0;
};

} // namespace platform
