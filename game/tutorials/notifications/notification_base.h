// Base of the game's reminders for an absent player.
#pragma once

#include "framework/device/notifications/local_notification_base.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/enums/notification_type.h"

#include <optional>

namespace game {

// Its identifier is the name of its type, and its message a localised text.
class NotificationBase : public hadrix::LocalNotificationBase {
	RECORD(NotificationBase, hadrix::LocalNotificationBase)
	FIELDS(m_notification_type, m_ticker_localize_key)

	static constexpr const char* ICON_NAME = "quib";

	game::NotificationType NotificationType() const { return m_notification_type; }
	int32_t NotificationTypeValue() const override { return int32_t(m_notification_type); }
	void set_NotificationTypeValue(int32_t value) override
	{
		m_notification_type = game::NotificationType(value);
	}
	std::string ScheduleID() const override; // empty for an undeclared type
	std::string Title() const override { return "Tallowick"; }
	std::string IconName() const override { return ICON_NAME; }
	std::string Ticker() const override;
	std::string Body() const override { return Ticker(); }
	virtual std::optional<game::CurrencyDelta> CurrencyDelta() const { return {}; }

protected:
	// Returns the local date that many seconds after the game clock's date. Returns the minimum date if they
	// are negative or exceed MAX_SCHEDULE_TIME, as the values for "never" do.
	static engine::Date date_in(double seconds);

private:
	game::NotificationType m_notification_type = game::NotificationType::Invalid;
	std::string m_ticker_localize_key;
};

} // namespace game
