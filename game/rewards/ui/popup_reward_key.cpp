/*
 * Handles the buttons of the reward key popup and the time until which it stays silent. Two of the
 * buttons set that time, each with a different length, and IsOnCooldown compares it with the game
 * clock.
 */
#include "game/rewards/ui/popup_reward_key.h"

#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/hud/screens/screen_map.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static constexpr double REWARDS_COOLDOWN = 86400; // seconds

// The silence is over at the exact second stored, not one later.
bool PopupRewardKey::IsOnCooldown() { return Main::CurrentTime() < TimeCooldown(); }

void PopupRewardKey::on_show_start()
{
	PopupBase::on_show_start();
	ScreenManager::go_back_to<ScreenMap>({UISource::PopupRewardKeyOnShow});
}

void PopupRewardKey::on_decline_click()
{
	dismiss(UISource::PopupRewardKeyButtonDecline);
	// Declining at 1000000 gives 1604800, seven days later; on_rewards_click would give 1086400,
	// one day later.
	s_time_cooldown = Main::CurrentTime() + POPUP_COOLDOWN;
}

void PopupRewardKey::on_rewards_click()
{
	s_time_cooldown = Main::CurrentTime() + REWARDS_COOLDOWN;
	ScreenManager::show<ScreenRewards>({UISource::PopupRewardKeysButtonRewards});
}

void PopupRewardKey::on_offerwall_click()
{
	// Without points the base class handles the press. Neither path starts a cooldown.
	if (!IncentivizeManager::has_points(IncentType::IronSource)) return PopupBase::on_offerwall_click();
	dismiss(UISourceOfferwall());
	PopupManager::show<PopupOfferwall>({IncentType::IronSource, UISource::PopupRewardKeysButtonOfferwall});
}

} // namespace game
