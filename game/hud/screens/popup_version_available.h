// Tells the player that an update is out, and leads to the store page.
#pragma once

#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

class PopupVersionAvailable : public PopupBase {
	COMPONENT(PopupVersionAvailable, PopupBase)
	ACTIONS(on_confirm_click)

	static constexpr int32_t PLAYER_LEVEL_REQUIREMENT = 9;
	static constexpr int32_t SESSION_REQUIREMENT = 2;

	static bool& IsPending() { return PendingPopups::flag<PopupVersionAvailable>(); }
	static bool show_if_pending(UISource source); // returns whether it showed the popup
	void on_confirm_click();

private:
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
};

} // namespace game
