/*
 * Credits the currency that delivered notifications carry, then passes the notifications on to the
 * game. setup() connects the listener, which the framework's event calls with a batch of them.
 */
#include "game/tutorials/notifications/notification_manager.h"

#include "framework/device/notifications/local_notifications_manager.h"
#include "framework/runtime/text/object_parser.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/util/enum_helper.h"

#include <cmath>

namespace game {

using hadrix::LocalNotificationsManager;

void NotificationManager::setup()
{
	// Connected before initialize(), so that a batch processed during initialization is not
	// missed.
	listen<&on_notifications_processed_listener>(LocalNotificationsManager::on_notifications_processed_event);
	if (LocalNotificationsManager* const manager = LocalNotificationsManager::Instance())
		manager->initialize();
}

// `rewards` maps the names of currencies to amounts.
static void credit(const engine::ValueMap& rewards)
{
	for (const auto& [name, value] : rewards) {
		const CurrencyType type = EnumHelper::parse_enum<CurrencyType>(name);
		const double amount = hadrix::ObjectParser::double_or_default(value, 0, /*show_errors=*/false);
		// Skips unknown currencies and amounts that are zero, negative, NaN or infinite; an
		// unreadable amount counts as 0.
		if (type != CurrencyType::Invalid && amount > 0 && std::isfinite(amount))
			CurrencyManager::add_amount(type, amount, CurrencySource::Notifications);
	}
}

void NotificationManager::on_notifications_processed_listener(const Notifications& notifications)
{
	if (notifications.empty()) return;
	for (const hadrix::LocalNotificationData& notification : notifications)
		if (const engine::Value* const rewards = notification.CustomData.find("rewards"))
			credit(rewards->get_or(engine::ValueMap()));
	// Raised after the credits, and not at all for an empty batch.
	on_game_notifications_processed_event(notifications);
}

} // namespace game
