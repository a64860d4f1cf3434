/*
 * Supplies the identifier, text and date that the reminder kinds share.
 */
#include "game/tutorials/notifications/notification_base.h"

#include "engine/content/texts.h"
#include "game/app/main.h"

namespace game {

std::string NotificationBase::ScheduleID() const
{
	return engine::is_declared(m_notification_type) ? std::string(engine::name_of(m_notification_type))
	                                                : std::string();
}

std::string NotificationBase::Ticker() const { return engine::Texts::get(m_ticker_localize_key); }

engine::Date NotificationBase::date_in(double seconds)
{
	// Written as a negation so that NaN, for which both comparisons are false, also gives the
	// minimum date.
	if (!(seconds >= 0 && seconds <= MAX_SCHEDULE_TIME)) return {};
	return Main::Date().add_seconds(seconds).to_local();
}

} // namespace game
