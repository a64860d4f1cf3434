/*
 * Shows the premium amount, pays it on a tap and saves that it was collected.
 */
#include "game/tutorials/notifications/popup_notifications_enabled.h"

#include "game/enums/ui_source.h"
#include "game/tutorials/notifications/notification_manager.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void PopupNotificationsEnabled::on_show_start()
{
	PopupNotificationGift::on_show_start();
	UIHelper::set_value(m_label_reward, NotificationManager::CURRENCY_PREMIUM_AMOUNT);
}

void PopupNotificationsEnabled::on_claim_click()
{
	claim(UISource::PopupNotificationsEnabledButtonCollect);
	// While this is set, PopupNotificationsReminder::show_if_pending() shows no reminder.
	CollectedReward = true;
}

} // namespace game
