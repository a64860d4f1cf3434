// Connects the game to the notifications that the device shows while the game is closed.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"

#include <vector>

namespace hadrix {
struct LocalNotificationData;
}

namespace game {

enum class PushNotificationType : int32_t;

// The framework schedules the kinds in notification_kinds.h. This manager credits the rewards that delivered
// notifications carry, whether or not the player opened the game from them.
class NotificationManager : public ManagerSingleton<NotificationManager> {
	COMPONENT(NotificationManager, ManagerSingleton<NotificationManager>)

	using Notifications = std::vector<hadrix::LocalNotificationData>;
	static constexpr double CURRENCY_PREMIUM_AMOUNT = 10; // what the notification popups grant

	static inline engine::Event<const Notifications&> on_game_notifications_processed_event;
	static inline engine::Event<PushNotificationType> on_push_notification_processed_event; // never raised

	static void setup();

private:
	static void on_notifications_processed_listener(const Notifications& notifications);
};

} // namespace game
