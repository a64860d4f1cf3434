// Announces that requests from Facebook friends are waiting.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

// A tap opens the inbox. The shipped toaster does not hold this toast.
class ToastInbox : public ToastBase {
	COMPONENT(ToastInbox, ToastBase)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastInbox::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;
};

} // namespace game
