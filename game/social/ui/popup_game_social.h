// Offers a player who is signed in to the game platform to sign out.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/popups/popup_confirmation.h"

namespace game {

// Shown with its source. A template may add buttons for the platform's achievements and leaderboards.
class PopupGameSocial : public PopupConfirmation {
	COMPONENT(PopupGameSocial, PopupConfirmation)
	ACTIONS(on_achievements_click, on_leaderboards_click)

	static inline engine::Event<> on_popup_game_social_achievements_event;
	static inline engine::Event<> on_popup_game_social_leaderboards_event;

	UISource UISourceConfirm() const override { return UISource::PopupGameSocialButtonConfirm; }
	UISource UISourceDecline() const override { return UISource::PopupGameSocialButtonDecline; }

	void show(const Arguments& arguments) override;
	void on_achievements_click();
	void on_leaderboards_click();

private:
	void logout();
	// Dismisses the popup a frame later if the player has signed out inside the platform's screen.
	void wait_for_login();

	engine::RoutineSlot m_wait_for_login;
};

} // namespace game
