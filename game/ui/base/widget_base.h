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
class WidgetReward;
enum class UISource : int32_t;

// A part of a screen, popup or HUD that is shown and dismissed on its own, with tweens unless they are
// skipped or the widget is not visible. It listens to events while enabled. It refreshes at the end of the
// frame in which it was shown or enabled, and when the game resumes.
class WidgetBase : public InterfacePiece {
	COMPONENT(WidgetBase, InterfacePiece)
	FIELDS(m_tweens_show, m_tweens_dismiss)

	void show(bool is_tween_skipped = false); // only refreshes a widget that is already shown
	void dismiss(bool is_tween_skipped = false);
	void wait_to_dismiss(float delay);
	void wait_to_dismiss_end_of_frame();

	bool IsShowInProgress() const { return bool(m_wait_for_show_complete); }
	bool IsDismissInProgress() const { return bool(m_wait_for_dismiss_complete); }
	bool IsTransitioning() const { return IsShowInProgress() || IsDismissInProgress(); }
	virtual bool IsIdle() const; // shown, though an ancestor may be inactive
	bool IsShowing() const;      // shown, and all ancestors are active
	bool IsOnScreen() const;     // tests the widget's centre

	// ---- The enclosing screen, popup or HUD part
	template<class T = UIBase> T* get_ui_base() { return dynamic_cast<T*>(enclosing_ui()); }
	template<class T> bool is_ui_base() { return get_ui_base<T>(); }
	engine::Camera get_ui_camera() const;
	int32_t get_layer() const { return object().layer; }
	void assign_scroll_view(engine::UIScrollView* scroll_view); // dragging the widget then scrolls that view

	using InterfacePiece::start_timer; // the list forms do nothing while the widget is inactive
	void start_timer(const Labels& labels);
	void start_timer(const Labels& labels, double seconds);

	// Presents what the reward widget shows, once it has been granted: several rewards, an animal or an egg
	// on their screen, anything else as fly-offs.
	void show_reward_ux(WidgetReward* widget_reward, UISource source);

	void return_to_pool(bool send_to_recycling) override;

protected:
	// ---- Steps of showing and dismissing; overrides call the base
	virtual void on_show_start();
	virtual void on_dismiss_start();
	virtual float play_tweens_show(bool is_skipped); // returns the seconds to wait
	virtual float play_tweens_dismiss(bool is_skipped);
	virtual void stop_tweens();
	virtual void send_events_on_show() {} // when the show is complete
	virtual void send_events_on_dismiss() {}
	virtual void start_coroutines() {} // called on enable and again after a show, so use slots

	void on_main_unpause_listener() override { refresh(); }
	double& flyoff_cooldown_end() override { return s_flyoff_cooldown_end; }
	void on_enable() override;

	std::vector<engine::Ref<engine::Tween>> m_tweens_show;
	std::vector<engine::Ref<engine::Tween>> m_tweens_dismiss;
	bool m_is_tween_skipped = false; // by the show or dismiss that is starting

private:
	InterfacePiece* enclosing_ui();
	void complete_show();
	void complete_dismiss();
	void undo_dismiss();
	float play_tweens(const std::vector<engine::Ref<engine::Tween>>& tweens, bool is_skipped);

	static inline double s_flyoff_cooldown_end = 0;
	engine::RoutineSlot m_wait_for_show_complete;
	engine::RoutineSlot m_wait_for_dismiss_complete;
	engine::RoutineSlot m_wait_to_dismiss;
	engine::Ref<InterfacePiece> m_ui_base;
	bool m_is_dismissed = false; // from the start of a dismissal until its object is shown again
};

} // namespace game
