// A toast that offers VIP points or VIP time for a video.
#pragma once

#include "game/hud/toasts/toast_base.h"
#include "game/util/ptr.h"

namespace game {

class RewardCurrency;

class ToastVIPVideo : public ToastBase {
	COMPONENT(ToastVIPVideo, ToastBase)
	FIELDS(m_label)

	std::string SaveKeyTimeDismissed() const override { return "ToastVIPVideo::TimeDismissed"; }
	bool is_relevant() override; // Draws the reward, and keeps it until the toast is tapped.
	void on_click() override;

private:
	Label m_label;
	Ptr<RewardCurrency> m_incent_reward;
};

} // namespace game
