#include "framework/device/notifications/local_notification_base.h"

namespace hadrix {

std::string LocalNotificationBase::ScheduleID() const
{
	return std::to_string(m_set_type) + "_" + std::to_string(NotificationTypeValue());
}

engine::Date LocalNotificationBase::DateToFire() const
{
	const engine::Date date = DateToFireWithoutDelay();
	return date.is_none() ? date : date.add_seconds(m_delay);
}

LocalNotificationData LocalNotificationBase::to_data_object() const
{
	return {.Identifier = ScheduleID(),
	        .Priority = m_priority,
	        .RepeatTimes = RepeatTimes(),
	        .AlertActionText = Action(),
	        .AlertBodyText = Body(),
	        .AlertTitleText = Title(),
	        .TickerText = Ticker(),
	        .IconName = IconName(),
	        .ChannelId = ChannelID(),
	        .ChannelTitle = ChannelTitle(),
	        .FireTime = DateToFire(),
	        .ExpireTime = ExpireTime(),
	        .IsOutsideSchedulingRules = IsOutsideSchedulingRules(),
	        .CustomData = CustomData()};
}

} // namespace hadrix
