// Says that the daily reward can be collected.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class WidgetTierType;

// The tier widgets are filled when the toast is shown. A click only leads to the popup, where the
// reward is collected; the code here claims nothing and changes no daily state.
class ToastDailyReward : public ToastBase {
	COMPONENT(ToastDailyReward, ToastBase)
	FIELDS(m_widgets_tier_type)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastDailyReward::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;

protected:
	void on_show_start() override;

private:
	List<WidgetTierType> m_widgets_tier_type;
};

} // namespace game
