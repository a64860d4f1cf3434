// Points to the festival's tracks while a reward waits there.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastFestivalReward : public ToastBase {
	COMPONENT(ToastFestivalReward, ToastBase)

	std::string SaveKeyTimeDismissed() const override { return "ToastFestivalReward::TimeDismissed"; }
	bool is_relevant() override;
	void on_click() override;
};

} // namespace game
