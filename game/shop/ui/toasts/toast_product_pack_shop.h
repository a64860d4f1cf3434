// Points to the shop's packs and counts down to the next one.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ScreenBase;

// Shown once after set-up. Once the player has visited the shop, it returns when the pack cooldown has
// passed.
class ToastProductPackShop : public ToastBase {
	COMPONENT(ToastProductPackShop, ToastBase)
	FIELDS(m_label_timer)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastShopPackStatus::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;
	void setup() override;
	void refresh() override;

protected:
	void add_listeners() override;
	void on_dismiss_start() override;
	double get_timer_seconds(Label label) override;

private:
	void wait_for_new_products();
	void on_screen_dismiss_listener(ScreenBase* screen);

	Label m_label_timer;
	double m_time_new_products = 1e308; // seconds on the game clock; never before setup()
	bool m_is_new_session = false;
	bool m_is_shop_viewed = false;
};

} // namespace game
