/*
 * Shows the treat popup and hides its part about levels once the player is at the top level.
 */
#include "game/economy/ui/popup_currency_treat_info.h"

#include "game/economy/player/player_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

void PopupCurrencyTreatInfo::on_show_start()
{
	PopupBase::on_show_start();
	UIHelper::set_displayed(m_display_levels, !PlayerManager::IsMaxLevel());
}

} // namespace game
