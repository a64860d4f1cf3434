// Base of all widgets and toasts.
#pragma once

#include "engine/render/camera.h"
#include "game/ui/base/interface_piece.h"

namespace engine {
class Tween;
class UIScrollView;
} // namespace engine

namespace game {

class UIBase;

// Stands somewhere inside a screen, a popup or a HUD part, and comes and goes by itself. Tweens play
// meanwhile, unless they are skipped or nobody could see them. While it is enabled it listens; it refreshes
// at the end of the frame in which it was shown or enabled, and when the game goes on after a pause.
class WidgetBase : public InterfacePiece {
	COMPONENT(WidgetBase, InterfacePiece)
	FIELDS(m_tweens_show, m_tweens_dismiss)

	void show(bool is_tween_skipped = false); // only a refresh when it is there already
	void dismiss(bool is_tween_skipped = false);
	void wait_to_dismiss(float delay);
	void wait_to_dismiss_end_of_frame();

	bool IsShowInProgress() const { return bool(m_wait_for_show_complete); }
	bool IsDismissInProgress() const { return bool(m_wait_for_dismiss_complete); }
	bool IsTransitioning() const { return IsShowInProgress() || IsDismissInProgress(); }
	virtual bool IsIdle() const; // shown; whatever is around it may be hidden
	bool IsShowing() const;      // shown with all that is around it
	bool IsOnScreen() const;     // its middle

	// ---- What is around it
	template<class T = UIBase> T* get_ui_base() { return dynamic_cast<T*>(enclosing_ui()); }
	template<class T> bool is_ui_base() { return get_ui_base<T>(); }
	engine::Camera get_ui_camera() const;
	int32_t get_layer() const { return object().layer; }
	void assign_scroll_view(engine::UIScrollView* scroll_view); // which a drag on it moves

	using InterfacePiece::start_timer; // lists only while it can be seen
	void start_timer(const Labels& labels);
	void start_timer(const Labels& labels, double seconds);

	void return_to_pool(bool send_to_recycling) override;

protected:
	// ---- Steps of showing and dismissing; overrides call the base
	virtual void on_show_start();
	virtual void on_dismiss_start();
	virtual float play_tweens_show(bool is_skipped); // seconds to wait for them
	virtual float play_tweens_dismiss(bool is_skipped);
	virtual void stop_tweens();
	virtual void send_events_on_show() {} // when that is complete
	virtual void send_events_on_dismiss() {}
	virtual void start_coroutines() {} // when it is enabled, and again when it was shown: keep them in slots

	void on_main_unpause_listener() override { refresh(); }
	double& flyoff_cooldown_end() override { return s_flyoff_cooldown_end; }
	void on_enable() override;

	std::vector<engine::Ref<engine::Tween>> m_tweens_show, m_tweens_dismiss;
	bool m_is_tween_skipped = false; // by the show or dismiss that is starting

private:
	InterfacePiece* enclosing_ui();
	void complete_show();
	void complete_dismiss();
	void abandon_dismiss();
	float play_tweens(const std::vector<engine::Ref<engine::Tween>>& tweens, bool is_skipped);

	static inline double s_flyoff_cooldown_end = 0;
	engine::RoutineSlot m_wait_for_show_complete, m_wait_for_dismiss_complete, m_wait_to_dismiss;
	engine::Ref<InterfacePiece> m_ui_base;
	bool m_is_dismiss_unfinished = false; // stays set when the wait for the dismiss tweens is stopped
};

} // namespace game
