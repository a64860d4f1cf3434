// Asks the player to confirm a cloud save that was requested in the settings.
#pragma once

#include "game/ui/base/popup_base.h"

namespace game {

class PopupCloudSaveConfirmation : public PopupBase {
	COMPONENT(PopupCloudSaveConfirmation, PopupBase)
	ACTIONS(on_confirm_click)

	static constexpr float INPUT_LOCK_SECONDS = 3; // time to read before anything can be touched

	void on_confirm_click();

protected:
	void on_show_start() override;
};

} // namespace game
