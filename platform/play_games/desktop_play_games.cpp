#include "engine/core/main_thread.h"
#include "engine/system/cryptography.h"
#include "platform/play_games/play_games_client.h"
#include "platform/recorder.h"
#include "platform/user_ids/qv_user_ids.h"

#include <utility>

namespace platform {

namespace {

constexpr const char* CLIENT = "PlayGamesClient";
constexpr const char* LISTENER = "GooglePlayServicesActivityListener";

// Signs in one local player without a dialog. The player has no friends and no achievements to show, and
// is signed out at every start.
class DesktopPlayGames final : public PlayGamesClient {
public:
	void initialize(const Configuration& configuration) override
	{
		record(CLIENT, "initialize",
		       {int32_t(configuration.mode), configuration.oauth_scope, configuration.force_refresh});
	}
	void set_debug_logging(bool is_enabled) override { record(CLIENT, "set_debug_logging", {is_enabled}); }
	void activate() override { record(CLIENT, "activate"); }
	void show_achievements() override { record(CLIENT, "show_achievements"); }

	bool is_authenticated() override { return *m_is_signed_in; } // polled, so not recorded
	void authenticate(std::function<void(bool)> callback, bool is_silent) override
	{
		record(CLIENT, "authenticate", {is_silent});
		engine::call_on_main_thread([is_signed_in = m_is_signed_in, callback = std::move(callback)] {
			*is_signed_in = true;
			callback(true);
		});
	}
	void sign_out() override
	{
		record(CLIENT, "sign_out");
		*m_is_signed_in = false;
	}

	std::optional<Profile> local_user() override
	{
		record(CLIENT, "local_user");
		if (!*m_is_signed_in) return {};
		const std::string device = QVUserIDs::instance().system_info_device_unique_identifier();
		return Profile{"g" + engine::to_hex(engine::sha256(device)).substr(0, 20), PLAYER_NAME};
	}
	std::string user_display_name() override
	{
		record(CLIENT, "user_display_name");
		return *m_is_signed_in ? PLAYER_NAME : "";
	}
	void load_friends(std::function<void(bool)> callback) override
	{
		record(CLIENT, "load_friends");
		engine::call_on_main_thread(
		    [is_success = *m_is_signed_in, callback = std::move(callback)] { callback(is_success); });
	}
	std::vector<Profile> friends() override
	{
		record(CLIENT, "friends");
		return {};
	}

	std::string get_id_token() override
	{
		record(CLIENT, "get_id_token");
		return new_proof();
	}
	void get_another_server_auth_code(bool reauthenticate,
	                                  std::function<void(const std::string&)> callback) override
	{
		record(CLIENT, "get_another_server_auth_code", {reauthenticate});
		engine::call_on_main_thread([code = new_proof(), callback = std::move(callback)] { callback(code); });
	}

private:
	static constexpr const char* PLAYER_NAME = "Keeper";

	std::string new_proof() const { return *m_is_signed_in ? engine::to_hex(engine::random_bytes(24)) : ""; }

	// Shared with a pending sign-in, which may outlive this object.
	const std::shared_ptr<bool> m_is_signed_in = std::make_shared<bool>(false);
};

class DesktopActivityListener final : public GooglePlayServicesActivityListener {
public:
	bool is_google_play_available() override
	{
		record(LISTENER, "is_google_play_available");
		return true;
	}
	bool has_user_declined_install() override
	{
		record(LISTENER, "has_user_declined_install");
		return false;
	}
};

} // namespace

std::unique_ptr<PlayGamesClient> PlayGamesClient::make_desktop()
{
	return std::make_unique<DesktopPlayGames>();
}

std::unique_ptr<GooglePlayServicesActivityListener> GooglePlayServicesActivityListener::make_desktop()
{
	return std::make_unique<DesktopActivityListener>();
}

} // namespace platform
