// Tells the player that a video paid nothing, because it did not start or was closed early.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_timed.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

class PopupVideoNotReady : public PopupTimed {
	COMPONENT(PopupVideoNotReady, PopupTimed)

	static bool& IsPending() { return PendingPopups::flag<PopupVideoNotReady>(); }
	static bool show_if_pending(UISource source); // gives way to a pending offerwall popup
	UISource UISourceDismiss() const override { return UISource::PopupVideoNotReadyButtonDismiss; }

private:
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
};

} // namespace game
