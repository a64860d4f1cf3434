#include "game/ui/widget_player.h"

#include "game/economy/currency_manager.h"
#include "game/economy/player_manager.h"
#include "game/enums/ui_source.h"
#include "game/ui/popup_manager.h"
#include "game/ui/ui_helper_labels.h"

namespace game {

void WidgetPlayer::on_click()
{
	PopupManager::show("PopupPlayerLevelRewards", {UISource::WidgetPlayerButton});
}

void WidgetPlayer::refresh()
{
	if (PlayerManager::IsPendingLevelUp())
		set_level_from_xp(CurrencyManager::get_amount(CurrencyType::XP));
	else
		set_level(PlayerManager::Level());
}

void WidgetPlayer::set_level(int32_t level) { UIHelper::set_value(m_label_level, level); }
void WidgetPlayer::set_level_from_xp(double xp) { set_level(PlayerManager::get_level_from_xp(xp)); }

} // namespace game
