// Warns that the coupon is in its last minute.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastProductCoupon : public ToastBase {
	COMPONENT(ToastProductCoupon, ToastBase)
	FIELDS(m_display_coupon_bogo, m_display_coupon_discount, m_label_timer)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastProductCoupon::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;
	float SecondsActive() const override; // never beyond the end of the coupon

protected:
	void on_show_start() override;
	void on_wait() override;

private:
	engine::Ref<engine::SceneObject> m_display_coupon_bogo;
	engine::Ref<engine::SceneObject> m_display_coupon_discount;
	Label m_label_timer;
};

} // namespace game
