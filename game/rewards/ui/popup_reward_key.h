// Tells the player about reward keys and where to earn more.
#pragma once

#include "game/base/saved_time.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class PopupRewardKey : public PopupBase {
	COMPONENT(PopupRewardKey, PopupBase)
	ACTIONS(on_decline_click, on_rewards_click)

	static constexpr double POPUP_COOLDOWN = 604800; // seconds of silence after declining
	static constexpr const char* SAVE_KEY_TIME_COOLDOWN = "PopupRewardKey::TimeCooldown";

	static double TimeCooldown() { return s_time_cooldown; } // game-clock seconds at which the silence ends
	static bool IsOnCooldown();

	void on_decline_click();
	void on_rewards_click();
	void on_offerwall_click() override;
	IncentType IncentTypeOfferwall() const override { return IncentType::Offerwall; }
	UISource UISourceOfferwall() const override { return UISource::PopupRewardKeysButtonOfferwall; }

protected:
	void on_show_start() override;

private:
	static inline SavedTime s_time_cooldown{SAVE_KEY_TIME_COOLDOWN, within(POPUP_COOLDOWN)};
};

} // namespace game
