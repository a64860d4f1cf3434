// Points to the animal gacha while the player can pay for a spin.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastAnimalGacha : public ToastBase {
	COMPONENT(ToastAnimalGacha, ToastBase)

	std::string SaveKeyTimeDismissed() const override { return "ToastAnimalGacha::TimeDismissed"; }
	bool is_relevant() override;
	void on_click() override;
};

} // namespace game
