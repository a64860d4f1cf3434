/*
 * Fills the level popup each time it starts to show. Reward slots are cleared, then take the next
 * level's rewards, and unlocked systems go into the slots still free. The texts depend on whether
 * the player is at the top level, is waiting for a level-up or still needs experience.
 */
#include "game/economy/ui/popup_player_level_rewards.h"

#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/reward_slots.h"
#include "game/enums/ui_source.h"
#include "game/rewards/reward_bundle.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_lists.h"

#include <cmath>

namespace game {

void PopupPlayerLevelRewards::on_show_start()
{
	PopupBase::on_show_start();
	reset();
	populate_rewards();
	populate_systems();
	UIHelper::set_displayed(m_display_rewards, !PlayerManager::IsMaxLevel());
	UIHelper::set_displayed(m_display_top_level, PlayerManager::IsMaxLevel());
	UIHelper::set_loc(m_label_title, PlayerManager::IsMaxLevel() ? "LABEL_LEVEL_X" : "TITLE_NEXT_LEVEL",
	                  {std::to_string(PlayerManager::Level())});
	if (PlayerManager::IsMaxLevel())
		UIHelper::set_loc(m_label_xp_needed, "PHRASE_PLAYER_LEVEL_MAX");
	else if (PlayerManager::IsPendingLevelUp())
		UIHelper::set_loc(m_label_xp_needed, "PHRASE_PLAYER_LEVEL_WAITING");
	else // as a double, because late levels need more than an integer holds
		UIHelper::set_loc(m_label_xp_needed, "PHRASE_EARN_XP_BANG",
		                  std::floor(PlayerManager::get_xp_needed()));
	UIHelper::reposition(m_grids);
}

void PopupPlayerLevelRewards::reset() { UIHelper::reset(m_widgets_reward); }

void PopupPlayerLevelRewards::populate_rewards()
{
	const Ptr<RewardBundle> bundle = PlayerManager::get_rewards_next();
	if (!bundle) return dismiss(UISource::NullReference);
	UIHelper::populate_each(m_widgets_reward, bundle->Rewards());
}

void PopupPlayerLevelRewards::populate_systems()
{
	const int32_t level = PlayerManager::Level();
	// At level 7 this asks for the systems between levels 7 and 8.
	std::vector<SystemType> types = PlayerManager::get_system_types(level, level + 1);
	std::erase(types, SystemType::ShopLevelUp);
	// Must run after populate_rewards(), or systems could take slots that the rewards need.
	const List<WidgetReward> slots = get_free_slots(m_widgets_reward);
	// Stops at the shorter list: with three systems and two free slots, the third system is not
	// shown.
	for (size_t i = 0; i < std::min(types.size(), slots.size()); ++i) slots[i]->show(types[i]);
}

} // namespace game
