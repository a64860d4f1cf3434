// A toast that announces a new VIP level, or that the VIP time is about to end.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace game {

class ToastVIPStatus : public ToastBase {
	COMPONENT(ToastVIPStatus, ToastBase)
	FIELDS(m_display_level_up, m_display_timer, m_display_unlocked, m_label_timer)

	CLASS_ENUM(State, Invalid = -1, LevelUp, Timer, Unlocked)

	State CurrentState() const { return m_current_state; }
	std::string SaveKeyTimeDismissed() const override { return "ToastVIPStatus::TimeDismissed"; }
	bool is_relevant() override;
	void on_click() override;
	void refresh() override;

protected:
	double get_timer_seconds(Label) override;

private:
	engine::Ref<engine::SceneObject> m_display_level_up;
	engine::Ref<engine::SceneObject> m_display_timer;
	engine::Ref<engine::SceneObject> m_display_unlocked;
	Label m_label_timer;
	State m_current_state = State::Invalid;
};

} // namespace game
