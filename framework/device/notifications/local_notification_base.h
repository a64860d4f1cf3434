// Base of the authored templates from which local notifications are made.
#pragma once

#include "engine/objects/class.h"
#include "framework/device/notifications/local_notification_data.h"

namespace hadrix {

// A kind says whether it has something to announce, and when. Dates are the device's local time.
class LocalNotificationBase : public engine::Record {
	RECORD(LocalNotificationBase, engine::Record)
	FIELDS(m_set_type, m_priority, m_repeat_times, m_delay)

	static constexpr double MAX_SCHEDULE_TIME = 31'536'000; // seconds: 365 days

	virtual bool IsSchedulable() const = 0;
	virtual engine::Date DateToFireWithoutDelay() const = 0; // the minimum date: nothing to announce
	virtual int32_t NotificationTypeValue() const = 0;
	virtual void set_NotificationTypeValue(int32_t value) = 0;
	virtual engine::Date ExpireTime() const { return LocalNotificationData::DATE_MAX; }
	virtual bool IsOutsideSchedulingRules() const { return false; }
	virtual std::string IconName() const { return {}; }
	virtual std::vector<int32_t> RepeatTimes() const { return m_repeat_times; }
	virtual std::string ScheduleID() const;
	virtual std::string Title() const { return "Alert"; }
	virtual std::string ChannelTitle() const { return "Game"; }
	virtual std::string ChannelID() const { return "Game"; }
	virtual std::string Ticker() const { return {}; }
	virtual std::string Action() const { return {}; }
	virtual std::string Body() const { return {}; }
	virtual engine::ValueMap CustomData() const { return {}; }

	// ---- For checking authored templates
	virtual bool MultipleNotificationTypes() const { return false; }
	virtual bool AllowsDuplicatePriority() const { return false; }
	virtual std::vector<int32_t> valid_notification_types() const = 0;

	int32_t Priority() const { return m_priority; }
	float Delay() const { return m_delay; }
	int32_t SetTypeValue() const { return m_set_type; }
	engine::Date DateToFire() const; // with the delay; the minimum date stays as it is
	LocalNotificationData to_data_object() const;

private:
	int32_t m_set_type = 0;
	int32_t m_priority = 0;
	std::vector<int32_t> m_repeat_times; // seconds after the first fire date
	float m_delay = 0;                   // seconds
};

} // namespace hadrix
