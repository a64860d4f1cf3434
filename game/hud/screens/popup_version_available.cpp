/*
 * Turns a pending flag into a popup if an update is out and the player is far enough along;
 * confirming closes it and opens the store page.
 */
#include "game/hud/screens/popup_version_available.h"

#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/ui_source.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

bool PopupVersionAvailable::show_if_pending(UISource source)
{
	// The flag is cleared before the other tests, so a refused attempt is not repeated until it is
	// set again.
	if (!std::exchange(IsPending(), false) || !UITemplateManager::has_template(CLASS_NAME)) return false;
	if (!hadrix::ABVariables::SYSTEM_IS_UPDATE_AVAILABLE || Main::Session() < SESSION_REQUIREMENT ||
	    PlayerManager::Level() < PLAYER_LEVEL_REQUIREMENT)
		return false;
	PopupManager::show<PopupVersionAvailable>({source});
	return true;
}

void PopupVersionAvailable::on_confirm_click()
{
	dismiss(UISource::PopupVersionAvailableButtonConfirm);
	UIManager::open_url(Main::AppStoreURL());
}

} // namespace game
