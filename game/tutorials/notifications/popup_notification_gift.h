// Base of the popups that thank the player for notifications with premium currency.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupNotificationGift : public PopupBase {
	COMPONENT(PopupNotificationGift, PopupBase)
	FIELDS(m_label_reward)

	bool IsDisssButtonRequired() const override { return false; }

protected:
	// Credits the gift and dismisses the popup when its fly-offs end. Does nothing while they are flying.
	void claim(UISource dismiss_source);

	Label m_label_reward;
};

} // namespace game
