// Leads to the pack that is on offer.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastProductPack : public ToastBase {
	COMPONENT(ToastProductPack, ToastBase)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastPack::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;
	float SecondsActive() const override;

protected:
	void on_wait() override;
	void on_dismiss_start() override;

private:
	float m_seconds_left = 0; // for which a toast that was cut short will return; 0 if it will not
};

} // namespace game
