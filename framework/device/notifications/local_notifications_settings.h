// The limits on local notifications, and the switch that allows them.
#pragma once

#include "engine/objects/class.h"

#include <optional>

namespace hadrix {

// Authored in content/data/LocalNotificationsSettings.xml.
class LocalNotificationsSettings : public engine::Record {
	RECORD(LocalNotificationsSettings, engine::Record)
	FIELDS(m_min_delay_seconds, m_min_seconds_between, m_daily_scheduling_limit, m_blackout_start_hour,
	       m_blackout_duration_hours)

	// Stored preferences have this spelling, without the "s" of the class name.
	static constexpr const char* SAVE_KEY_SYSTEM_ENABLED = "LocalNotificationSettings::notifications_enabled";

	static LocalNotificationsSettings* Instance(); // null if the file is missing
	static bool NotificationsEnabled();
	static void set_NotificationsEnabled(bool is_enabled);

	float m_min_delay_seconds = 30; // from the start of scheduling to the first notification
	float m_min_seconds_between = 30;
	int32_t m_daily_scheduling_limit = 12; // for each local day
	float m_blackout_start_hour = 23;      // local time
	float m_blackout_duration_hours = 6;

private:
	static inline std::optional<bool> s_is_enabled;
};

} // namespace hadrix
