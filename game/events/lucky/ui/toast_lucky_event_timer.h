// Counts down the running timed lucky event.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastLuckyEventTimer : public ToastBase {
	COMPONENT(ToastLuckyEventTimer, ToastBase)
	FIELDS(m_display_paused, m_label_timer, m_label_effect)

	// The key is shared with the toast of the subscription offer.
	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastPremiumSubscriptionOffer::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	float SecondsActive() const override;
	bool is_relevant() override;
	void refresh() override;

protected:
	void add_listeners() override;
	double get_timer_seconds(Label label) override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_wait() override;

private:
	void refresh_effect();
	void on_lucky_event_claimed_listener();
	void on_lucky_event_complete_listener() { dismiss(/*is_tween_skipped=*/false); }

	engine::Ref<engine::SceneObject> m_display_paused;
	Label m_label_timer;
	Label m_label_effect;
};

} // namespace game
