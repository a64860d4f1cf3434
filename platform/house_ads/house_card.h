// The interstitial of the desktop: one card that stays until the player closes it.
#pragma once

#include "engine/core/function.h"
#include "platform/overlay.h"

namespace platform {

class HouseCard : public Overlay {
	COMPONENT(HouseCard, Overlay)
	ACTIONS(on_picture_click, on_close_click)

	void open(std::function<void()> on_clicked, std::function<void()> on_closed);
	void on_picture_click();
	void on_close_click();

protected:
	void on_back_key() override { on_close_click(); }

private:
	std::function<void()> m_on_clicked;
	std::function<void()> m_on_closed;
};

} // namespace platform
