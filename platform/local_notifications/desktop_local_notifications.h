// The desktop's stand-in for the notification plugin. It displays nothing.
#pragma once

#include "platform/local_notifications/local_notifications.h"

namespace platform {

// Keeps its pending records in the data folder. A record counts as delivered once its date has passed, and
// replaces a pending one with the same identifier.
//
// The game credits the "rewards" in a delivered record's "custom_data" unchecked, so that key is neither
// written to the file nor read from it.
class DesktopLocalNotifications final : public LocalNotifications {
public:
	static constexpr const char* FILE_NAME = "local_notifications.json";

	void initialize() override;
	void schedule_local_notifications(const std::vector<std::string>& notifications) override;
	std::vector<std::string> get_all_received_local_notifications() override;
	void cancel_all_local_notifications() override;
	void clear_local_notifications() override;

	// For tests: adds a record to the delivered ones exactly as it is given.
	void deliver(std::string notification) { m_delivered.push_back(std::move(notification)); }

private:
	struct Pending {
		std::string identifier;
		std::string fire_date;
		std::string json;
	};
	void add(const std::string& notification);
	void save() const;

	std::vector<Pending> m_pending;
	std::vector<std::string> m_delivered;
};

} // namespace platform
