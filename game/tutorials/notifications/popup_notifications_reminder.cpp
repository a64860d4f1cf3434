/*
 * Offers the premium gift for switching notifications on, if a chain of checks allows it.
 * show_if_pending() uses up the pending flag and then shows the popup or refuses. Either button
 * stores the choice, closes the popup and opens the one that answers it.
 */
#include "game/tutorials/notifications/popup_notifications_reminder.h"

#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/enums/ui_source.h"
#include "game/tutorials/notifications/notification_manager.h"
#include "game/tutorials/notifications/popup_notifications_enabled.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"

#include <utility>

namespace game {

bool PopupNotificationsReminder::show_if_pending(UISource source)
{
	// The flag is cleared whatever follows, so a refused chance does not come back until the flag
	// is set again.
	if (!std::exchange(IsPending(), false) || !UITemplateManager::has_template(CLASS_NAME)) return false;
	if (Main::NotificationsOn() || TimesShown >= SHOW_LIMIT || PopupNotificationsEnabled::CollectedReward)
		return false;
	if (!ProfitBoostManager::is_active(LineageManager::ActiveLineageType())) return false;
	// A cooldown of 2 lets two chances pass and shows the popup at the third. Chances refused by
	// the checks above do not count.
	if (Cooldown >= 1) {
		Cooldown -= 1;
		return false;
	}
	PopupManager::show<PopupNotificationsReminder>({source});
	TimesShown += 1;
	return true;
}

void PopupNotificationsReminder::on_show_start()
{
	PopupBase::on_show_start();
	UIHelper::set_value(m_label_reward, NotificationManager::CURRENCY_PREMIUM_AMOUNT);
}

void PopupNotificationsReminder::on_confirm_click()
{
	constexpr UISource SOURCE = UISource::PopupNotificationsReminderButtonConfirm;
	Main::set_NotificationsOn(true);
	dismiss(SOURCE);
	PopupManager::show<PopupNotificationsEnabled>({SOURCE});
}

void PopupNotificationsReminder::on_decline_click()
{
	constexpr UISource SOURCE = UISource::PopupNotificationsReminderButtonDecline;
	Main::set_NotificationsOn(false);
	dismiss(SOURCE);
	PopupManager::show<PopupNotificationsDeclined>({SOURCE});
}

} // namespace game
