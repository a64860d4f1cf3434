// Grants premium currency for a notification.
#pragma once

#include "game/enums/ui_source.h"
#include "game/tutorials/notifications/popup_notification_gift.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

class PopupNotificationRewardCurrencyPremium : public PopupNotificationGift {
	COMPONENT(PopupNotificationRewardCurrencyPremium, PopupNotificationGift)
	FIELDS(m_label_description)
	ACTIONS(on_claim_click)

	// The pending chain shows it once for each time that this is set.
	static bool& IsPending() { return PendingPopups::flag<PopupNotificationRewardCurrencyPremium>(); }

	void on_claim_click() { claim(UISource::PopupNotificationRewardCurrencyPremiumButtonCollect); }
	bool navigate_backwards() override; // claims, because the gift is not offered again

protected:
	void on_show_start() override;

private:
	Label m_label_description;
};

} // namespace game
