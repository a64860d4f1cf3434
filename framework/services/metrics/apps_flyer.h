// Reports player progress and purchases to the install attribution service.
#pragma once

#include "engine/values/date.h"
#include "engine/values/value.h"
#include "framework/accounts/user_ids.h"

#include <string>

namespace hadrix {

class AppsFlyer {
public:
	static constexpr const char* LAST_HEARTBEAT_SAVE_KEY = "AppsFlyer::LastHeartbeat";
	static constexpr const char* HEARTBEAT_EVENT_NAME = "Hadrix.AppsFlyer.Heartbeat";
	static constexpr double HEARTBEAT_SECONDS = 14400; // minimum interval between heartbeats

	static void initialize(); // call after UserIDs::initialize(); later calls do nothing
	static void set_user_id(const std::string& user_id);
	static void track_event(const std::string& event_name);
	static void track_event(const std::string& event_name, const engine::ValueMap& parameters);
	static void track_event(const std::string& event_name, int32_t quantity);
	static void track_purchase(const std::string& currency_code, double local_price,
	                           const std::string& usd_price);
	static void track_player_level(int32_t level);

private:
	static void on_user_id_changed_listener(UserIDType type);
	static void on_application_resume_listener(bool) { send_heartbeat_when_due(); }
	static void send_heartbeat_when_due();

	static inline bool s_initialized = false;
	static inline engine::Date s_last_heartbeat_time; // the default Date means a heartbeat is due
};

} // namespace hadrix
