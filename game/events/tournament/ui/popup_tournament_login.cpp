/*
 * Leads from the choice of login to the next popup: either button closes this one first, then
 * opens the Facebook information or the user name entry with the same source.
 */
#include "game/events/tournament/ui/popup_tournament_login.h"

#include "game/enums/ui_source.h"
#include "game/events/tournament/ui/popup_tournament_user_name.h"
#include "game/social/ui/popup_facebook_info.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

void PopupTournamentLogin::on_facebook_click()
{
	dismiss(UISource::PopupTournamentLoginButtonFacebook);
	PopupManager::show<PopupFacebookInfo>({UISource::PopupTournamentLoginButtonFacebook});
}

void PopupTournamentLogin::on_guest_click()
{
	dismiss(UISource::PopupTournamentLoginButtonGuest);
	PopupManager::show<PopupTournamentUserName>({UISource::PopupTournamentLoginButtonGuest});
}

} // namespace game
