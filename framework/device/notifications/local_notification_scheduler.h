// Decides when each local notification of a batch fires.
#pragma once

#include "framework/device/notifications/local_notification_data.h"

#include <optional>

namespace hadrix {

// Applies the rules of LocalNotificationsSettings: a delay before the first notification, a spacing between
// two, a limit for each day and a blackout at night. Dates are the device's local time.
class LocalNotificationScheduler {
public:
	static constexpr const char* NUM_FIRED_TODAY_SAVE_KEY = "LocalNotificationScheduler::NumFiredToday";
	static constexpr const char* NUM_FIRED_RESET_DATE_SAVE_KEY =
	    "LocalNotificationScheduler::NumFiredDateReset";
	static constexpr const char* NOTIFICATION_IDENTIFIER_FORMAT = "{0}_{1}";
	static constexpr const char* SYSTEM_IDENTIFIER = "Hadrix.LocalNotifications"; // in the log

	struct FiredInfo {
		int32_t num_fired_today = 0;
		engine::Date reset_date; // when that count ends; the maximum date if none is stored
	};

	// Returns the valid records and their repeats with their final fire times, earliest first. Records that
	// would fire after they expire are left out. If all are outside the rules, they keep their order.
	static LocalNotificationList schedule(const LocalNotificationList& input,
	                                      std::optional<engine::Date> forced_start_date = {});

	static FiredInfo retrieve_fired_notifications_info();
	static void update_fired_notifications_info(int32_t num_fired_today, engine::Date reset_date);
	// Returns the valid records. One with repeats becomes "X_00", followed by its copies "X_01", "X_02", ...
	static LocalNotificationList get_full_notif_input_array(const LocalNotificationList& input);
	// Returns the end of the blackout in which the date lies, or else the date.
	static engine::Date schedule_around_blackout_period(engine::Date date, float start_hour,
	                                                    float duration_hours);
};

} // namespace hadrix
