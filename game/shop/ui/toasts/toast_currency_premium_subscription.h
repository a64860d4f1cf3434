// The toasts that lead to the subscription's two popups.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

// For a player who may subscribe and has not.
class ToastCurrencyPremiumSubscriptionOffer : public ToastBase {
	COMPONENT(ToastCurrencyPremiumSubscriptionOffer, ToastBase)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastPremiumSubscriptionOffer::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;
};

// For a subscriber who has not collected today's gems.
class ToastCurrencyPremiumSubscriptionCollect : public ToastBase {
	COMPONENT(ToastCurrencyPremiumSubscriptionCollect, ToastBase)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED =
	    "ToastCurrencyPremiumSubscriptionCollect::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;
};

} // namespace game
