// Asks whether the player wants to leave.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class PopupQuitGame : public PopupBase {
	COMPONENT(PopupQuitGame, PopupBase)
	ACTIONS(on_quit_game_click)

	UISource UISourceDismiss() const override { return UISource::PopupQuitGameButtonDismiss; }
	void on_quit_game_click();

protected:
	void on_show_start() override;
};

} // namespace game
