// Records when the device's advertising id changes, for the status report.
#pragma once

#include "engine/objects/living.h"
#include "framework/runtime/collections/history_buffer.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/lifecycle/singleton.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

// Idle until a caller initializes it; the game does not.
class AdvertiserIdChangeTracker : public Singleton<AdvertiserIdChangeTracker>, public engine::Living {
public:
	static constexpr const char* LAST_ADVERTISER_ID_SAVE_KEY = "Hadrix.UserIDs.LastAdvertiserID";
	static constexpr const char* ADVERTISER_ID_CHANGE_HISTORY_SAVE_KEY =
	    "Hadrix.UserIDs.AdvertiserIDChangeDateHistory";
	static constexpr int32_t MAX_NUM_HISTORY = 10;
	static constexpr const char* MANAGER_OBJECT_NAME = "AdvertiserIdChangeTracker";

	void initialize();                              // later calls do nothing
	std::vector<std::string> ChangeHistory() const; // "date : id", oldest first
	void handle_advertiser_id_change(const std::string& advertiser_id);

private:
	void on_engine_pause_listener(bool is_paused);
	StatusReport::Status on_request_status_listener();

	std::string m_last_advertiser_id;
	bool m_is_initialized = false;
	std::optional<HistoryBuffer> m_change_history;
};

} // namespace hadrix
