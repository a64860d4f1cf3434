// Asks the player to rate the game.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/popups/popup_confirmation.h"

namespace game {

// Shown with a UISource only. Confirming opens the game's page in the store.
class PopupRateUs : public PopupConfirmation {
	COMPONENT(PopupRateUs, PopupConfirmation)

	void show(const Arguments& arguments) override;
	UISource UISourceConfirm() const override { return UISource::PopupRateUsButtonConfirm; }
	UISource UISourceDecline() const override { return UISource::PopupRateUsButtonDecline; }
};

} // namespace game
