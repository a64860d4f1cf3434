// Points to the fortune wheel while a video spin or the player's first spin is waiting.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastFortuneWheel : public ToastBase {
	COMPONENT(ToastFortuneWheel, ToastBase)
	FIELDS(m_display_video_event)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastFortuneWheel::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;

protected:
	void on_show_start() override;

private:
	engine::Ref<engine::SceneObject> m_display_video_event;
};

} // namespace game
