// Asks a player who has switched notifications off to switch them on.
#pragma once

#include "game/save/saved.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

// Each profit boost makes it pending once, because the boost's end is worth a notification.
class PopupNotificationsReminder : public PopupBase {
	COMPONENT(PopupNotificationsReminder, PopupBase)
	FIELDS(m_label_reward)
	ACTIONS(on_confirm_click, on_decline_click)

	static constexpr int32_t SHOW_LIMIT = 3;
	static constexpr const char* SAVE_KEY_TIMES_SHOWN = "PopupNotificationsReminder::TimesShown";
	static constexpr const char* SAVE_KEY_COOLDOWN = "PopupNotificationsReminder::Cooldown";
	static inline Saved<int32_t> TimesShown{SAVE_KEY_TIMES_SHOWN, 0, {.min = 0}};
	static inline Saved<int32_t> Cooldown{SAVE_KEY_COOLDOWN, 0, {.min = 0}}; // chances still to skip

	static bool& IsPending() { return PendingPopups::flag<PopupNotificationsReminder>(); }
	static bool show_if_pending(UISource source);

	void on_confirm_click();
	void on_decline_click();
	bool IsDisssButtonRequired() const override { return false; }

protected:
	void on_show_start() override;

private:
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	Label m_label_reward;
};

// Answers a declined reminder. Its template holds its text and its button.
class PopupNotificationsDeclined : public PopupBase {
	COMPONENT(PopupNotificationsDeclined, PopupBase)
};

} // namespace game
