// All ids that name this player, this installation or this device.
#pragma once

#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "engine/values/enum.h"
#include "engine/values/value.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/lifecycle/waiting_callbacks.h"

#include <map>
#include <optional>
#include <span>
#include <string>

namespace hadrix {

// QVID is the id of the account on the server.
ENUM(UserIDType, INVALID = -1, Facebook = 0, GooglePlayGames = 1, QVID = 2, GameCenter = 3,
     AdvertiserID = 100, VendorID = 101, DeviceID = 102, Username = 103, PlayerID = 104, InstallID = 105)

class UserIDs {
public:
	static constexpr const char* INSTALL_ID_KEY = "UserIDs::install_id";
	static constexpr const char* PLAYER_ID_KEY = "UserIDs::player_id";
	static constexpr const char* USERNAME_KEY = "UserIDs::username";
	static constexpr const char* PLAYER_ID_PREFIX = "playerid.";

	// Loads or creates the ids and starts polling for the advertiser id. Later calls do nothing.
	static void initialize();
	static bool IsInitialized() { return s_is_initialized; }

	// Returns an empty string if the id is not set, or before initialize().
	static std::string get_user_id(UserIDType type);
	// Device and installation ids cannot be set. An empty id means that the player logged out of that
	// service.
	static void set_user_id(UserIDType type, const std::string& id);
	static void set_player_id(const std::string& id); // ignores an empty id
	// Stores the name in lower case and returns it. An empty name is replaced by a random GUID.
	static std::string set_username(const std::string& name);
	static inline engine::Event<UserIDType> on_user_id_changed_event;

	static std::string InstallID(); // also valid before initialize()
	static std::string VendorID() { return get_user_id(UserIDType::VendorID); }
	static std::string DeviceID() { return get_user_id(UserIDType::DeviceID); }
	static std::string EngineUserID() { return InstallID(); } // the engine has no separate user id
	static bool IsAdTrackingEnabled();                        // queries the device on every call

	// Returns nullopt until obtained.
	static const std::optional<std::string>& AdvertiserID() { return s_advertiser_id; }
	static void set_AdvertiserID(std::optional<std::string> id) { s_advertiser_id = std::move(id); }
	static bool IsAdvertiserIDObtained() { return s_advertiser_id.has_value(); }
	// Calls the listener once with the advertiser id; immediately if it is already known.
	static void add_OnAdvertiserIDObtained(std::function<void(const std::string&)> listener,
	                                       engine::AnyRef owner = {});
	static void remove_OnAdvertiserIDObtained(engine::AnyRef owner)
	{
		on_advertiser_id_obtained.remove(owner);
	}

	// Returns the ids that are set, keyed by their report names, such as "player_id".
	static engine::ValueMap get_available_ids(std::span<const UserIDType> types);
	static engine::ValueMap get_all_available_social_ids();
	static engine::ValueMap get_all_device_ids();
	static engine::ValueMap get_all_available_ids();
	static StatusReport::Status on_request_status_listener();

private:
	static void load_player_id();
	static void load_username();
	static void start_advertiser_id_routine();
	static engine::Routine advertiser_id_routine();

	static inline std::map<UserIDType, std::string> s_user_id_repository;
	static inline std::optional<std::string> s_advertiser_id;
	static inline WaitingCallbacks<const std::string&> on_advertiser_id_obtained;
	static inline bool s_is_initialized = false;
};

} // namespace hadrix
