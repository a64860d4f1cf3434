// Rewards a player who has switched notifications on after the reminder.
#pragma once

#include "game/save/saved.h"
#include "game/tutorials/notifications/popup_notification_gift.h"

namespace game {

class PopupNotificationsEnabled : public PopupNotificationGift {
	COMPONENT(PopupNotificationsEnabled, PopupNotificationGift)
	ACTIONS(on_claim_click)

	static constexpr const char* SAVE_KEY_COLLECTED_REWARD = "PopupNotificationsEnabled::CollectedReward";
	static inline Saved<bool> CollectedReward{SAVE_KEY_COLLECTED_REWARD};

	void on_claim_click();

protected:
	void on_show_start() override;
};

} // namespace game
