#include "game/ui/widgets/widget_player.h"

#include "game/economy/player/player_manager.h"
#include "game/economy/ui/popup_player_level_rewards.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

void WidgetPlayer::on_click() { PopupManager::show<PopupPlayerLevelRewards>({UISource::WidgetPlayerButton}); }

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
