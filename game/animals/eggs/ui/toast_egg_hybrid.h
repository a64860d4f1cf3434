// The toast that shows the progress towards the next hybrid egg, and hands the egg out.
#pragma once

#include "game/hud/toasts/toast_base.h"

namespace engine {
class ParticleSystem;
class UIBasicSprite;
} // namespace engine

namespace game {

// The toaster queues it after every hatch once hybrid eggs are unlocked. When its bar has filled, it puts the
// box of an earned hybrid egg on the board.
class ToastEggHybrid : public ToastBase {
	COMPONENT(ToastEggHybrid, ToastBase)
	FIELDS(m_label_progress, m_sprites_progress, m_particles_complete, m_tweens_complete, m_tweens_filling,
	       m_fill_speed)

	// From a hatch, or a start of the game with an earned egg still due, until the toast is dismissed.
	static bool IsPending() { return s_is_pending; }
	static void set_IsPending(bool is_pending) { s_is_pending = is_pending; }
	bool IsFilling() const { return bool(m_coroutine_fill); }
	bool IsIdle() const override { return !IsFilling() && ToastBase::IsIdle(); }

	std::string SaveKeyTimeDismissed() const override { return "ToastEggHybrid::TimeDismissed"; }
	void setup() override;
	bool is_relevant() override;
	void on_click() override;
	void refresh() override;

protected:
	void on_show_start() override;
	void on_dismiss_start() override;

private:
	engine::Routine fill_routine();
	void place_hybrid_egg();

	static inline bool s_is_pending = false;

	Label m_label_progress;
	List<engine::UIBasicSprite> m_sprites_progress;
	List<engine::ParticleSystem> m_particles_complete;
	List<engine::Tween> m_tweens_complete;
	List<engine::Tween> m_tweens_filling;
	float m_fill_speed = 1; // fraction of the bar per second
	engine::RoutineSlot m_coroutine_fill;
};

} // namespace game
