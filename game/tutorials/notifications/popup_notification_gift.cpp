/*
 * Pays out the premium gift, then keeps the popup open until the fly-offs have ended.
 */
#include "game/tutorials/notifications/popup_notification_gift.h"

#include "engine/ui/label.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/tutorials/notifications/notification_manager.h"

namespace game {

void PopupNotificationGift::claim(UISource dismiss_source)
{
	if (IsInputDisabled() || IsDismissInProgress()) return;
	// Comes before the credit, because disabled input makes the check above turn away a second
	// tap, which would otherwise pay twice.
	disable_input(SceneNode(this));
	const CurrencyDelta gift(CurrencyType::Premium, NotificationManager::CURRENCY_PREMIUM_AMOUNT,
	                         CurrencySource::Tutorial);
	CurrencyManager::add_amount(gift);
	const float duration = FlyoffManager::show_flyoffs(this, gift, m_label_reward, /*show_text=*/true,
	                                                   /*add_duration_text=*/false);
	wait_to_dismiss(duration, dismiss_source);
}

} // namespace game
