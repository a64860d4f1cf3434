/*
 * Shows the gift's amount in a label and inside a sentence, and lets the back key claim it.
 */
#include "game/tutorials/notifications/popup_notification_reward_currency_premium.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "game/enums/currency_type.h"
#include "game/tutorials/notifications/notification_manager.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

void PopupNotificationRewardCurrencyPremium::on_show_start()
{
	PopupNotificationGift::on_show_start();
	UIHelper::set_value(m_label_reward, CurrencyType::Premium, NotificationManager::CURRENCY_PREMIUM_AMOUNT,
	                    0);
	// The sentence takes over the text of the reward label, so that label must be filled first.
	if (m_label_reward)
		UIHelper::set_value(m_label_description, engine::Texts::format("DESCRIPTION_NOTIFICATION_REWARD_01",
		                                                               {m_label_reward->text()}));
}

bool PopupNotificationRewardCurrencyPremium::navigate_backwards()
{
	// While a claim is running, input is disabled and the key does not claim again.
	if (IsInputDisabled()) return false;
	on_claim_click();
	return true;
}

} // namespace game
