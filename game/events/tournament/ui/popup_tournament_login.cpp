#include "game/events/tournament/ui/popup_tournament_login.h"

#include "game/events/tournament/ui/popup_tournament_user_name.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

void PopupTournamentLogin::on_facebook_click()
{
	dismiss(UISource::PopupTournamentLoginButtonFacebook);
	// Placeholder: the Facebook information popup is named by string until it exists.
	PopupManager::show("PopupFacebookInfo", {UISource::PopupTournamentLoginButtonFacebook});
}

void PopupTournamentLogin::on_guest_click()
{
	dismiss(UISource::PopupTournamentLoginButtonGuest);
	PopupManager::show<PopupTournamentUserName>({UISource::PopupTournamentLoginButtonGuest});
}

} // namespace game
