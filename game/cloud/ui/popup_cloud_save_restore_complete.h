// Follows a restore from the cloud. The player can only quit; the next start reads the restored save.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupCloudSaveRestoreComplete : public PopupBase {
	COMPONENT(PopupCloudSaveRestoreComplete, PopupBase)
	ACTIONS(on_quit_click)

	bool navigate_backwards() override { return true; }
	void on_quit_click();
};

} // namespace game
