// Announces that an achievement has a reward waiting.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class WidgetImage;

// A tap opens the achievements screen.
class ToastAchievement : public ToastBase {
	COMPONENT(ToastAchievement, ToastBase)
	FIELDS(m_widget_image)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastAchievement::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;

protected:
	void on_show_start() override;

private:
	engine::Ref<WidgetImage> m_widget_image;
};

} // namespace game
